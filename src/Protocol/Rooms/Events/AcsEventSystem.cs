/*
 * Passes news about a room from the code that applies messages to the subscribers. Each On method
 * raises one event at once, on the caller's thread, and returns after the last handler. An
 * exception in a handler reaches the caller and keeps later handlers from running. GameData hands
 * this object on for changes, but not for a full state.
 */
namespace Protocol.Rooms;

/// <summary>Events of an actor-component room. The sender that handlers receive is only a name.</summary>
public sealed class AcsEventSystem
{
    public event EventHandler<GameEnteredEventArgs>? GameEntered;
    public event EventHandler<ActorAddedEventArgs>? ActorAdded;
    public event EventHandler<ActorRemovedEventArgs>? ActorRemoved;
    public event EventHandler<ActorCompAddedEventArgs>? ActorCompAdded;
    public event EventHandler<ActorCompRemovedEventArgs>? ActorCompRemoved;
    public event EventHandler<ActorCompUpdatedEventArgs>? ActorCompUpdated;
    public event EventHandler<TickEventArgs>? ServerTick;
    public event EventHandler<RelayDataArgs>? DataRelayed;
    public event EventHandler<ChatDataArgs>? DataChated;
    public event EventHandler<ErrorDataArgs>? DataError;
    public event EventHandler<ServerDataSyncArgs>? ServerDataSynced;

    /// <summary>
    /// Without subscribers, ?. skips the whole call, so the arguments aren't even created.
    /// </summary>
    public void OnGameEntered() => GameEntered?.Invoke("GameEntered", new GameEnteredEventArgs());
    /// <summary>
    /// The sender's name differs from the event's name here, and the data of the arguments stays
    /// null.
    /// </summary>
    public void OnErrorData() => DataError?.Invoke("NewErrorEvent", new ErrorDataArgs());
    public void OnActorAdded(ActorAddedEventArgs args) => ActorAdded?.Invoke("ActorAdded", args);
    public void OnActorRemoved(ActorRemovedEventArgs args) => ActorRemoved?.Invoke("ActorRemoved", args);
    public void OnActorCompAdded(ActorCompAddedEventArgs args) => ActorCompAdded?.Invoke("ActorCompAdded", args);
    public void OnActorCompRemoved(ActorCompRemovedEventArgs args) => ActorCompRemoved?.Invoke("ActorCompRemoved", args);
    public void OnActorCompUpdated(ActorCompUpdatedEventArgs args) => ActorCompUpdated?.Invoke("ActorCompUpdated", args);
    public void OnServerTick(TickEventArgs args) => ServerTick?.Invoke("ServerTick", args);
    /// <summary>
    /// Wraps the received data without copying it, so all handlers share one object.
    /// </summary>
    public void OnRelayData(KeyValues data) => DataRelayed?.Invoke("DataRelayed", new RelayDataArgs { data = data });
    public void OnChatData(KeyValues data) => DataChated?.Invoke("DataChated", new ChatDataArgs { data = data });
    public void OnServerDataSync() => ServerDataSynced?.Invoke("ServerDataSynced", new ServerDataSyncArgs());
}
