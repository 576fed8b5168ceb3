using Protocol.Rooms;

namespace Client;

/// <summary>Two actors are the same when their ids are.</summary>
public sealed class ActorComparer : IEqualityComparer<Actor>
{
    public bool Equals(Actor? a, Actor? b) => a?.Id == b?.Id;

    public int GetHashCode(Actor actor) => actor.Id.GetHashCode();
}
