using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that follow the state of a match. Listens for actor components that are added or updated.</summary>
public abstract class GameStateActorListener : ActorComUpdatedListener
{
    protected GameManager gm = null!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        gm = GameManager.GetInstance();
        EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
    }

    protected virtual void OnActorCompAdded(ActorCompAddedEventArgs e) { }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
    }
}
