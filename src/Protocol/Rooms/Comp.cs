namespace Protocol.Rooms;

/// <summary>One component of an actor. It stays the same object for its whole life; updates swap its data.</summary>
public sealed class Comp
{
    public string Type = "";

    /// <summary>The id of the owning actor unless an actor has several of the type.</summary>
    public string? Id;
    public sbyte? Index;
    public CompData? Data;
}
