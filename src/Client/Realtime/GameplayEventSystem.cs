/*
 * Offers C# events that GameplayEventPublisher triggers through the On methods. All but
 * OnServerDataSynced go through Raise, which packs named values into an EventData. The sender that
 * listeners get is a string with a name, not the object that raised the event. Listeners find the
 * values by keys such as "actor" or "status", so a key can't be renamed here alone.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Raises events of actor-component rooms for lobbies and matches, for example when a player joins or the status changes.</summary>
public sealed class GameplayEventSystem
{
    public event EventHandler<EventData>? GameEntered;
    public event EventHandler<EventData>? ErrorData;
    public event EventHandler<EventData>? PlayerJoined;
    public event EventHandler<EventData>? PlayerLeft;
    public event EventHandler<EventData>? PlayerAvatarChanged;
    public event EventHandler<EventData>? GameStatusChanged;
    public event EventHandler<EventData>? GameNextStatusChanged;
    public event EventHandler<EventData>? DPGStatusChanged;
    public event EventHandler<EventData>? FILStatusChanged;
    public event EventHandler<EventData>? GFGStatusChanged;
    public event EventHandler<EventData>? ServerTick;
    public event EventHandler<EventData>? DataRelayed;
    public event EventHandler<EventData>? DataChated;
    public event EventHandler<ServerDataSyncArgs>? ServerDataSync;

    public void OnGameEntered() => Raise(GameEntered, "GameEntered");
    /// <summary>
    /// The name passed as sender differs from that of the event, so a listener that compares
    /// senders must look for this one.
    /// </summary>
    public void OnErrorData() => Raise(ErrorData, "NewErrorEvent");
    public void OnPlayerJoined(Actor playerActor) => Raise(PlayerJoined, "PlayerJoined", ("actor", playerActor));
    public void OnPlayerLeft(Actor actorRemoved) => Raise(PlayerLeft, "PlayerLeft", ("actor", actorRemoved));
    /// <summary>
    /// Passes on the component's data, not the component itself.
    /// </summary>
    public void OnPlayerAvatarChanged(string pid, Comp comp) => Raise(PlayerAvatarChanged, "PlayerAvatarChanged", ("pid", pid), ("avatar", comp.Data));
    public void OnGameStatusChanged(Status status) => Raise(GameStatusChanged, "GameStatusChanged", ("status", status));
    public void OnGameNextStatusChanged(Status status) => Raise(GameNextStatusChanged, "GameNextStatusChanged", ("status", status));
    public void OnDPGStatusChanged(Status status) => Raise(DPGStatusChanged, "DPGStatusChanged", ("status", status));
    /// <summary>
    /// If the status is null, the key is still present, with null as its value.
    /// </summary>
    public void OnFILStatusChanged(Status? status) => Raise(FILStatusChanged, "FILStatusChanged", ("status", status));
    public void OnGFGStatusChanged(Status? status) => Raise(GFGStatusChanged, "GFGStatusChanged", ("status", status));
    public void OnServerTick() => Raise(ServerTick, "ServerTick");
    public void OnDataRelayed() => Raise(DataRelayed, "DataRelayed");
    public void OnDataChated() => Raise(DataChated, "DataChated");
    /// <summary>
    /// The arguments are newly created, so this event only signals that a sync took place. The
    /// received ones go to EventManager.
    /// </summary>
    public void OnServerDataSynced() => ServerDataSync?.Invoke("ServerDataSynced", new ServerDataSyncArgs());

    static void Raise(EventHandler<EventData>? handlers, string name, params ReadOnlySpan<(string Key, object? Value)> data)
    {
        // Without listeners, no EventData is created.
        if (handlers is null) return;
        var eventData = new EventData();
        foreach (var (key, value) in data) eventData.Data[key] = value;
        // All listeners share one EventData, so a change made by one is seen by those after it.
        handlers(sender: name, eventData);
    }
}
