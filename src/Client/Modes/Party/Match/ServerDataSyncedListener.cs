using Protocol.Rooms;

namespace Client;

/// <summary>Updates the scene of Pool Party when the room has sent its whole state again.</summary>
public sealed class ServerDataSyncedListener : Component
{
    DPGGameManager DPGManager = null!;

    protected override void OnCreated() => DPGManager = Node.Get<DPGGameManager>()!;
    protected override void OnEnabled() => EventManager.AddEventListener<ServerDataSyncArgs>(OnServerDataSynced);
    protected override void OnDisabled() => EventManager.RemoveEventListener<ServerDataSyncArgs>(OnServerDataSynced);

    void OnServerDataSynced(ServerDataSyncArgs args) => DPGManager.ServerDataSynced();
}
