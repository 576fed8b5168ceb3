namespace Protocol.Rooms;

/// <summary>One part of an actor, such as its position or its score.</summary>
public sealed class Comp
{
    public string Type = "";

    /// <summary>Id of the component, usually that of its actor. Within an actor, components of the same type have different ids.</summary>
    public string? Id;

    /// <summary>Number of the component in position messages; null if it is never in them.</summary>
    public sbyte? Index;
    public CompData? Data;
}
