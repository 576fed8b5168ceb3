using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react when an actor is removed from the room.</summary>
public abstract class ActorRemovedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);

    protected abstract void OnActorRemoved(ActorRemovedEventArgs e);
}
