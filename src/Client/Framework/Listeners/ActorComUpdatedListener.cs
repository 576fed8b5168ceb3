using Protocol.Rooms;

namespace Client;

/// <summary>Hears of every change of an actor's component.</summary>
public abstract class ActorComUpdatedListener : Component
{
    protected override void OnEnabled() => EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);

    protected virtual void OnActorCompUpdated(ActorCompUpdatedEventArgs e) { }

    protected override void OnDisabled() => EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
}
