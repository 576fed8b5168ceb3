namespace Protocol.Rooms;

/// <summary>What one difference did to the room, kept until all of it is applied.</summary>
sealed class StateChanges
{
    public readonly List<ActorAddedEventArgs> ActorsAdded = [];
    public readonly List<ActorRemovedEventArgs> ActorsRemoved = [];
    public readonly List<ActorCompAddedEventArgs> CompsAdded = [];
    public readonly List<ActorCompRemovedEventArgs> CompsRemoved = [];
    public readonly List<ActorCompUpdatedEventArgs> CompsUpdated = [];

    public void Raise(AcsEventSystem events)
    {
        ActorsAdded.ForEach(events.OnActorAdded);
        ActorsRemoved.ForEach(events.OnActorRemoved);
        CompsAdded.ForEach(events.OnActorCompAdded);
        CompsRemoved.ForEach(events.OnActorCompRemoved);
        CompsUpdated.ForEach(events.OnActorCompUpdated);
    }
}
