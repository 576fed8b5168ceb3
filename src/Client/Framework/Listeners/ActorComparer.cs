/*
 * Lets hash-based collections treat separate Actor objects with the same id as one.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Compares actors by their ids.</summary>
public sealed class ActorComparer : IEqualityComparer<Actor>
{
    public bool Equals(Actor? a, Actor? b) => a?.Id == b?.Id;

    public int GetHashCode(Actor actor) => actor.Id.GetHashCode();
}
