using Protocol.Rooms;

namespace Client;

/// <summary>Writes what happens in an actor-component room into the log.</summary>
public sealed class EventLogger(AcsEventSystem acsEventSystem, GameplayEventSystem gameplayEventSystem)
{
    public void AddListeners()
    {
        acsEventSystem.ActorAdded += LogAcsEvent;
        acsEventSystem.ActorRemoved += LogAcsEvent;
        acsEventSystem.ActorCompAdded += LogAcsEvent;
        acsEventSystem.ActorCompRemoved += LogAcsEvent;
        acsEventSystem.ActorCompUpdated += LogAcsEvent;
        gameplayEventSystem.GameEntered += LogGameplayEvent;
        gameplayEventSystem.PlayerJoined += LogGameplayEvent;
        gameplayEventSystem.PlayerLeft += LogGameplayEvent;
        gameplayEventSystem.GameStatusChanged += LogGameplayEvent;
        gameplayEventSystem.GameNextStatusChanged += LogGameplayEvent;
    }

    public void RemoveListeners()
    {
        acsEventSystem.ActorAdded -= LogAcsEvent;
        acsEventSystem.ActorRemoved -= LogAcsEvent;
        acsEventSystem.ActorCompAdded -= LogAcsEvent;
        acsEventSystem.ActorCompRemoved -= LogAcsEvent;
        acsEventSystem.ActorCompUpdated -= LogAcsEvent;
        gameplayEventSystem.GameEntered -= LogGameplayEvent;
        gameplayEventSystem.PlayerJoined -= LogGameplayEvent;
        gameplayEventSystem.PlayerLeft -= LogGameplayEvent;
        gameplayEventSystem.GameStatusChanged -= LogGameplayEvent;
        gameplayEventSystem.GameNextStatusChanged -= LogGameplayEvent;
    }

    static void LogAcsEvent(object? sender, EventArgs told) => DebugLogger.Log($"{sender}: " + told switch
    {
        ActorAddedEventArgs { ActorAdded: var actor } => $"{actor.Type} {actor.Id}",
        ActorRemovedEventArgs { ActorRemoved: var actor } => $"{actor.Type} {actor.Id}",
        ActorCompAddedEventArgs added => Line(added.ActorType, added.ActorId, added.CompAdded),
        ActorCompRemovedEventArgs removed => Line(removed.actorType, removed.actorId, removed.CompRemoved),
        ActorCompUpdatedEventArgs updated => Line(updated.actorType, updated.actorId, updated.CompUpdated),
        _ => "",
    });

    static void LogGameplayEvent(object? sender, EventData told) =>
        DebugLogger.Log(told.Data.GetValueOrDefault("status") is Status status ? $"{sender}: {status.CurrentStatus} > {status.NextStatus}" : $"{sender}");

    static string Line(string actorType, string actorId, Comp comp) => $"{actorType} {actorId}: {comp.Type} {comp.Id} {comp.Data?.ToSFS()}";
}
