/*
 * Holds one list per kind of event, filled by StateEdits while StateHelper.UpdateStateWithDiff
 * applies an update. Raise runs afterwards, so handlers see the finished state.
 */
namespace Protocol.Rooms;

/// <summary>Collects the events of an update until all of it is applied to the room's state.</summary>
sealed class StateChanges
{
    public readonly List<ActorAddedEventArgs> ActorsAdded = [];
    public readonly List<ActorRemovedEventArgs> ActorsRemoved = [];
    public readonly List<ActorCompAddedEventArgs> CompsAdded = [];
    public readonly List<ActorCompRemovedEventArgs> CompsRemoved = [];
    public readonly List<ActorCompUpdatedEventArgs> CompsUpdated = [];

    /// <summary>
    /// Goes by kind, not by when a change was made. The lists aren't cleared, so a second call
    /// would repeat the events.
    /// </summary>
    public void Raise(AcsEventSystem events)
    {
        foreach (var added in ActorsAdded) events.OnActorAdded(added);
        foreach (var removed in ActorsRemoved) events.OnActorRemoved(removed);
        foreach (var added in CompsAdded) events.OnActorCompAdded(added);
        foreach (var removed in CompsRemoved) events.OnActorCompRemoved(removed);
        foreach (var updated in CompsUpdated) events.OnActorCompUpdated(updated);
    }
}
