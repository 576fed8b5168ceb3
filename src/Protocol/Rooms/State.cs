namespace Protocol.Rooms;

/// <summary>State of an actor-component room: all actors, by type and id.</summary>
public sealed class State
{
    public Dictionary<string, Dictionary<string, Actor>> Actors = [];

    /// <summary>Actors that position messages can contain, by the index that these messages use instead of the id.</summary>
    public Dictionary<int, Actor> IndexedActors = [];

    /// <summary>Actors that are looked up often. Only updated when the full state arrives.</summary>
    public StateCache? Cache;
}
