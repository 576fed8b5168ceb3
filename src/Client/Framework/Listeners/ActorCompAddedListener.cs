using Protocol.Rooms;

namespace Client;

/// <summary>Hears of components that actors get.</summary>
public abstract class ActorCompAddedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);

    protected abstract void OnActorCompAdded(ActorCompAddedEventArgs e);
}
