namespace Protocol.Rooms;

/// <summary>An actor-component room: every actor, by type and id.</summary>
public sealed class State
{
    public Dictionary<string, Dictionary<string, Actor>> Actors = [];

    /// <summary>The actors that take part in position updates, by their small number.</summary>
    public Dictionary<int, Actor> IndexedActors = [];

    /// <summary>Built anew after each full state only.</summary>
    public StateCache? Cache;
}
