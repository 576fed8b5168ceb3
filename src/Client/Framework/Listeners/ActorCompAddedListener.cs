using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react when an actor gets a component.</summary>
public abstract class ActorCompAddedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);

    protected abstract void OnActorCompAdded(ActorCompAddedEventArgs e);
}
