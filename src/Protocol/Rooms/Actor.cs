namespace Protocol.Rooms;

/// <summary>Anything in a room that is made of components, such as the game itself, a player, a squad or a power-up.</summary>
public sealed class Actor
{
    public string Type = "";
    public RoomId Id = new("");

    /// <summary>Number of the actor in position messages; null if it is never in them.</summary>
    public sbyte? Index;

    /// <summary>The components, by their type and then by their id.</summary>
    public Dictionary<string, Dictionary<string, Comp>> Comps = [];

    /// <summary>The components that can be in position messages, by their numbers there.</summary>
    public Dictionary<int, Comp> IndexedComps = [];
}
