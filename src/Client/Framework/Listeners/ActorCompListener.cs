using Protocol.Rooms;

namespace Client;

/// <summary>Hears of every component that an actor gets, changes or loses.</summary>
public abstract class ActorCompListener : Component
{
    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    protected virtual void OnActorCompUpdated(ActorCompUpdatedEventArgs e) { }
    protected virtual void OnActorCompRemoved(ActorCompRemovedEventArgs e) { }
    protected virtual void OnActorCompAdded(ActorCompAddedEventArgs e) { }
}
