using Protocol.Rooms;

namespace Client;

/// <summary>Hears of components that actors lose.</summary>
public abstract class ActorCompRemovedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);

    protected abstract void OnActorCompRemoved(ActorCompRemovedEventArgs e);
}
