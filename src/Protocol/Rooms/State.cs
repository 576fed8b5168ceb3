namespace Protocol.Rooms;

/// <summary>State of an actor-component room: all actors, by type and id.</summary>
public sealed class State
{
    public Dictionary<string, Dictionary<string, Actor>> Actors = [];

    /// <summary>Actors that are in position messages, by their index.</summary>
    public Dictionary<int, Actor> IndexedActors = [];

    /// <summary>Actors that are looked up often. Only updated when the full state arrives.</summary>
    public StateCache? Cache;
}
