using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react to new actors in the room.</summary>
public abstract class ActorAddedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);

    protected abstract void OnActorAdded(ActorAddedEventArgs e);
}
