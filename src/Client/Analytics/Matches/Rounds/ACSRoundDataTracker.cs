/*
 * Ties a round tracker to the component events of a room: the constructor subscribes the two
 * abstract handlers, and Dispose in the base class reaches Cleanup, which removes them.
 */
using Client;
using Protocol.Rooms;

namespace QZ.Core;

/// <summary>Base class for trackers that follow the components of an actor-component room.</summary>
public abstract class ACSRoundDataTracker : RoundDataTracker
{
    readonly AcsEventSystem acsEventSystem;

    protected ACSRoundDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem,
        RoundDataFetchedDel onRoundDataFetched) : base(gameManager, onRoundDataFetched)
    {
        this.acsEventSystem = acsEventSystem;
        // From here on the event system holds a reference to this tracker, and handlers may run
        // before a derived constructor body has finished.
        acsEventSystem.ActorCompAdded += OnActorCompAdded;
        acsEventSystem.ActorCompUpdated += OnActorCompUpdated;
    }

    protected State? Room => gameManager.GameData.State;

    /// <summary>
    /// An override must call this one, or the handlers stay subscribed after Dispose.
    /// </summary>
    protected override void Cleanup()
    {
        acsEventSystem.ActorCompAdded -= OnActorCompAdded;
        acsEventSystem.ActorCompUpdated -= OnActorCompUpdated;
    }

    protected abstract void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args);
    protected abstract void OnActorCompUpdated(object? sender, ActorCompUpdatedEventArgs args);
}
