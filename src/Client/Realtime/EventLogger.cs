/*
 * Connects two event systems to the debug log. AddListeners subscribes two static handlers, one
 * for changes of actors and components and one for gameplay events, and RemoveListeners undoes
 * this. The handlers turn the event's arguments into one line of text each.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Writes the events of actor-component rooms to the log.</summary>
public sealed class EventLogger(AcsEventSystem acsEventSystem, GameplayEventSystem gameplayEventSystem)
{
    /// <summary>
    /// Calling this twice without RemoveListeners in between writes each event twice, as
    /// subscriptions add up.
    /// </summary>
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

    /// <summary>
    /// Must mirror AddListeners: an event missing here would keep logging after removal. Each -=
    /// takes away one subscription.
    /// </summary>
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

    /// <summary>
    /// The first handler argument, normally the sender, is printed as the event's name.
    /// </summary>
    static void LogAcsEvent(object? eventName, EventArgs args) => DebugLogger.Log($"{eventName}: {Describe(args)}");

    /// <summary>
    /// Arguments of another type give an empty text, so the log line ends after the colon.
    /// </summary>
    static string Describe(EventArgs args) => args switch
    {
        ActorAddedEventArgs { ActorAdded: var actor } => $"{actor.Type} {actor.Id}",
        ActorRemovedEventArgs { ActorRemoved: var actor } => $"{actor.Type} {actor.Id}",
        ActorCompAddedEventArgs added => Describe(added.ActorType, added.ActorId, added.CompAdded),
        ActorCompRemovedEventArgs removed => Describe(removed.actorType, removed.actorId, removed.CompRemoved),
        ActorCompUpdatedEventArgs updated => Describe(updated.actorType, updated.actorId, updated.CompUpdated),
        _ => "",
    };

    /// <summary>
    /// The status change is added only if the data has a Status under "status"; a missing key, null
    /// or another type leaves just the name.
    /// </summary>
    static void LogGameplayEvent(object? eventName, EventData args)
    {
        if (args.Data.GetValueOrDefault("status") is Status status) DebugLogger.Log($"{eventName}: {status.CurrentStatus} > {status.NextStatus}");
        else DebugLogger.Log($"{eventName}");
    }

    /// <summary>
    /// A component without data leaves the end of the line empty.
    /// </summary>
    static string Describe(string actorType, string actorId, Comp comp) => $"{actorType} {actorId}: {comp.Type} {comp.Id} {comp.Data?.ToSFS()}";
}
