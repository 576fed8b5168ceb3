using Protocol.Rooms;

namespace Client;

/// <summary>Hears of actors that leave the room.</summary>
public abstract class ActorRemovedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);

    protected abstract void OnActorRemoved(ActorRemovedEventArgs e);
}
