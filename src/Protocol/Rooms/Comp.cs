namespace Protocol.Rooms;

/// <summary>A component of an actor. Updates change its data, but the object stays the same.</summary>
public sealed class Comp
{
    public string Type = "";

    /// <summary>Id of the component. It is that of the actor, unless the actor can have several components of this type.</summary>
    public string? Id;

    /// <summary>Number of the component in position messages; null if it is never in them.</summary>
    public sbyte? Index;
    public CompData? Data;
}
