using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react when an actor loses a component.</summary>
public abstract class ActorCompRemovedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);

    protected abstract void OnActorCompRemoved(ActorCompRemovedEventArgs e);
}
