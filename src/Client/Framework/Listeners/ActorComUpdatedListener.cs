using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react to changes of the actors' components.</summary>
public abstract class ActorComUpdatedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);

    protected virtual void OnActorCompUpdated(ActorCompUpdatedEventArgs e) { }

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
}
