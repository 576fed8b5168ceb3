using Protocol.Rooms;

namespace Client;

/// <summary>Brings the party up to date when the room has told everything anew.</summary>
public sealed class ServerDataSyncedListener : Component
{
    DPGGameManager DPGManager = null!;

    protected override void OnCreated() => DPGManager = Node.Get<DPGGameManager>()!;
    protected override void OnEnabled() => EventManager.AddEventListener<ServerDataSyncArgs>(OnServerDataSynced);
    protected override void OnDisabled() => EventManager.RemoveEventListener<ServerDataSyncArgs>(OnServerDataSynced);

    void OnServerDataSynced(ServerDataSyncArgs told) => DPGManager.ServerDataSynced();
}
