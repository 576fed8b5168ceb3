namespace Protocol.Rooms;

/// <summary>Something in a room (the game itself, a player, a squad, a place), made of components.</summary>
public sealed class Actor
{
    public string Type = "";
    public RoomId Id = new("");

    /// <summary>The small number under which position updates name this actor.</summary>
    public sbyte? Index;
    public Dictionary<string, Dictionary<string, Comp>> Comps = [];
    public Dictionary<int, Comp> IndexedComps = [];
}
