using Protocol.Rooms;

namespace Client;

/// <summary>Follows the state of a match: its components as they come and change.</summary>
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
