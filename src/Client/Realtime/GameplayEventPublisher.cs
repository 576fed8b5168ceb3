/*
 * Subscribes to the events of AcsEventSystem and hands the arguments of each one, unchanged, to
 * EventManager.TriggerEvent. Most handlers also call a method of GameplayEventSystem; those for
 * actors and components first check the type, id or status, so that its listeners get narrower
 * events such as a player joining. The class has no state of its own besides these subscriptions.
 * They last from AddListeners to RemoveListeners, so the two methods must name the same events and
 * handlers.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Forwards all events of actor-component rooms to <see cref="EventManager"/>, and raises the matching events of <see cref="GameplayEventSystem"/>.
/// </summary>
public sealed class GameplayEventPublisher(GameplayEventSystem gameplayEventSystem, AcsEventSystem acsEventSystem)
{
    /// <summary>
    /// Must not be called twice without RemoveListeners in between: C# events keep a handler once
    /// for each +=, so everything would be forwarded twice.
    /// </summary>
    public void AddListeners()
    {
        acsEventSystem.GameEntered += OnGameEntered;
        acsEventSystem.ActorAdded += OnActorAdded;
        acsEventSystem.ActorRemoved += OnActorRemoved;
        acsEventSystem.ActorCompAdded += OnActorCompAdded;
        acsEventSystem.ActorCompRemoved += OnActorCompRemoved;
        acsEventSystem.ActorCompUpdated += OnActorCompUpdated;
        acsEventSystem.ServerTick += OnServerTick;
        acsEventSystem.DataRelayed += OnDataRelayed;
        acsEventSystem.DataChated += OnDataChated;
        acsEventSystem.ServerDataSynced += OnServerDataSynced;
        acsEventSystem.DataError += OnDataError;
    }

    /// <summary>
    /// Undoes one call of AddListeners. Removing a handler that isn't attached does nothing, so an
    /// extra call is harmless. A handler missing here would keep forwarding, and would keep this
    /// object in memory as long as acsEventSystem lives.
    /// </summary>
    public void RemoveListeners()
    {
        acsEventSystem.GameEntered -= OnGameEntered;
        acsEventSystem.ActorAdded -= OnActorAdded;
        acsEventSystem.ActorRemoved -= OnActorRemoved;
        acsEventSystem.ActorCompAdded -= OnActorCompAdded;
        acsEventSystem.ActorCompRemoved -= OnActorCompRemoved;
        acsEventSystem.ActorCompUpdated -= OnActorCompUpdated;
        acsEventSystem.ServerTick -= OnServerTick;
        acsEventSystem.DataRelayed -= OnDataRelayed;
        acsEventSystem.DataChated -= OnDataChated;
        acsEventSystem.ServerDataSynced -= OnServerDataSynced;
        acsEventSystem.DataError -= OnDataError;
    }

    // The first three handlers notify GameplayEventSystem before EventManager, all others the other way round. At present, no listener depends on the order.
    void OnGameEntered(object? sender, GameEnteredEventArgs args)
    {
        gameplayEventSystem.OnGameEntered();
        EventManager.TriggerEvent(args);
    }

    void OnDataError(object? sender, ErrorDataArgs args)
    {
        gameplayEventSystem.OnErrorData();
        EventManager.TriggerEvent(args);
    }

    void OnServerDataSynced(object? sender, ServerDataSyncArgs args)
    {
        gameplayEventSystem.OnServerDataSynced();
        EventManager.TriggerEvent(args);
    }

    void OnServerTick(object? sender, TickEventArgs args)
    {
        EventManager.TriggerEvent(args);
        gameplayEventSystem.OnServerTick();
    }

    void OnDataRelayed(object? sender, RelayDataArgs args)
    {
        EventManager.TriggerEvent(args);
        gameplayEventSystem.OnDataRelayed();
    }

    void OnDataChated(object? sender, ChatDataArgs args)
    {
        EventManager.TriggerEvent(args);
        gameplayEventSystem.OnDataChated();
    }

    void OnActorAdded(object? sender, ActorAddedEventArgs args)
    {
        EventManager.TriggerEvent(args);
        // Actors of other types reach only EventManager.
        if (args.ActorAdded.Type == Types.PLAYER) gameplayEventSystem.OnPlayerJoined(args.ActorAdded);
    }

    void OnActorRemoved(object? sender, ActorRemovedEventArgs args)
    {
        EventManager.TriggerEvent(args);
        if (args.ActorRemoved.Type == Types.PLAYER) gameplayEventSystem.OnPlayerLeft(args.ActorRemoved);
    }

    void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        EventManager.TriggerEvent(args);
        // These two statuses are announced when their component is added. Later updates of them go
        // to EventManager alone, see OnActorCompUpdated.
        if (args.CompAdded.Type != Types.STATUS) return;
        // The cast gives null if the data isn't a Status. The event is raised even then, so its
        // listeners must expect null.
        if (args.CompAdded.Id == Ids.FIL_STATUS) gameplayEventSystem.OnFILStatusChanged(args.CompAdded.Data as Status);
        if (args.CompAdded.Id == Ids.GFG_STATUS) gameplayEventSystem.OnGFGStatusChanged(args.CompAdded.Data as Status);
    }

    void OnActorCompRemoved(object? sender, ActorCompRemovedEventArgs args) => EventManager.TriggerEvent(args);

    void OnActorCompUpdated(object? sender, ActorCompUpdatedEventArgs args)
    {
        EventManager.TriggerEvent(args);
        // Null if there was no old data or it isn't a Status. A current status that isn't null
        // then counts as changed.
        var oldStatus = args.OldCompData as Status;
        if (args.CompUpdated is { Type: Types.STATUS, Id: Ids.GAME, Data: Status status })
        {
            // At most one of the two events is raised per update. If the current status goes from
            // A to B and the next one from B to C, only GameStatusChanged is raised, and its
            // listeners find C in the same Status object.
            if (status.CurrentStatus != oldStatus?.CurrentStatus) gameplayEventSystem.OnGameStatusChanged(status);
            else if (status.NextStatus != oldStatus?.NextStatus) gameplayEventSystem.OnGameNextStatusChanged(status);
        }
        if (args.CompUpdated is { Type: Types.STATUS, Id: Ids.DPG_STATUS, Data: Status partyStatus })
        {
            // A change of only the next status raises nothing here, unlike for the game's status
            // above.
            if (partyStatus.CurrentStatus != oldStatus?.CurrentStatus) gameplayEventSystem.OnDPGStatusChanged(partyStatus);
        }
        // The old avatar isn't compared, so an update with the same avatar raises the event too.
        if (args.CompUpdated.Type == Types.AVATAR) gameplayEventSystem.OnPlayerAvatarChanged(args.actorId, args.CompUpdated);
    }
}
