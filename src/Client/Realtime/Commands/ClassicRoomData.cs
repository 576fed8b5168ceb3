using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>
/// Sends the player's position and custom data to a classic room. Until the room has confirmed a change of the custom data, the next change is
/// added to the data sent last, so that quick changes don't undo each other.
/// </summary>
public static class ClassicRoomData
{
    /// <summary>Number of panels side by side on the glass bridge, of which only one holds.</summary>
    const int kPanelsPerStep = 2;

    /// <summary>Sends the player's position, unless the server already has it or players can't move now.</summary>
    public static void Move(this SFSManager sfs, Position pp, Position? lastServerPosition)
    {
        if (GameManager.GetInstance().GameData.Game is not { } game) return;
        if (!SFSManager.MOVEMENT_ALLOWED_STATUS.Contains(game.GameStatus)) return;
        if (pp.Equals(sfs.lastMainPlayerPos) && pp.Equals(lastServerPosition)) return;
        sfs.lastMainPlayerPos = pp;
        sfs.SendToGameRoom(RoomSendCommands.UPDATE_POSITION, pp.ToSFS());
    }

    public static void SetEliminatedCurrentGame(this SFSManager sfs, bool bValue) => sfs.Change(d => d.IsEliminatedCurrentGame = bValue);
    public static void IsMovingSetData(this SFSManager sfs, bool bValue) => sfs.Change(d => d.IsMoving = bValue);
    public static void SetNextCellAndTile(this SFSManager sfs, int iCellIndex, int iTileIndex) =>
        sfs.Change(d =>
        {
            d.IsMoving = true;
            d.CellIndex = iCellIndex;
            d.TileIndex = iTileIndex;
        });

    /// <summary>Reports that the player is back at the start of the glass bridge, on none of its panels (−1).</summary>
    public static void SetDefaultNextCellAndTile(this SFSManager sfs, bool bMoving) =>
        sfs.Change(d =>
        {
            d.IsMoving = bMoving;
            d.CellIndex = -1;
            d.TileIndex = -1;
        });
    public static void RelayHellsGateData(this SFSManager sfs, string location, bool isDown) => sfs.Change(d => d.TouchDownLocation = isDown ? location : "");
    public static void RelayJBLockdownData(this SFSManager sfs, string location, bool isDown) => sfs.Change(d => d.TouchDownLocation = isDown ? location : "");
    public static void RelayPetDoingTask(this SFSManager sfs, bool bValue) => sfs.Change(d => d.IsPetDoingTask = bValue);

    /// <summary>Sends the progress of the honeycomb. A value of −1 means that it broke, so the player has failed the round.</summary>
    public static void RelayHoneyCombStatusData(this SFSManager sfs, int percentCompleted, int ShapeID) => sfs.Change(d =>
    {
        d.HoneyCombPercent = percentCompleted;
        d.HoneyCombShapeID = ShapeID;
        if (percentCompleted == PlayerCustomData.HONEYCOMB_CRACKED) d.IsEliminatedCurrentGame = true;
    });

    public static void SendPlayerCustomData(this SFSManager sfs, PlayerCustomData playerCustomData)
    {
        sfs.SentCustomData = playerCustomData;
        sfs.UnconfirmedChanges++;
        sfs.SendToGameRoom(RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues(capacity: 1).PutObject(RequestKeys.CUSTOM_DATA, playerCustomData.ToSFS()));
    }

    public static void SendCustomData(this SFSManager sfs, GameCustomData gameCustomData) =>
        sfs.SendToGameRoom(RoomSendCommands.UPDATE_CUSTOM_DATA, new KeyValues(capacity: 1).PutObject(RequestKeys.CUSTOM_DATA, gameCustomData.ToSFS()));

    /// <summary>Reports that a panel of the glass bridge has broken under the player. The server knows that already, and ignores the report.</summary>
    public static void SetGameCellStatus(this SFSManager sfs, int iCellIndex, int iTileIndex)
    {
        GameCustomData data = GameManager.GetInstance().GameData.Game?.CustomData?.Clone() ?? new GameCustomData();
        int panel = iTileIndex + kPanelsPerStep * iCellIndex;
        if (data.CellStatusArray is not { } panels || panel < 0 || panel >= panels.Length) return;
        panels[panel] = false;
        sfs.SendCustomData(data);
    }

    static void Change(this SFSManager sfs, Action<PlayerCustomData> change)
    {
        PlayerCustomData? latest = sfs.UnconfirmedChanges > 0 ? sfs.SentCustomData : GameManager.GetInstance().GameData.GetMyPlayer()?.PlayerCustomData;
        PlayerCustomData data = latest?.Clone() ?? new PlayerCustomData();
        change(data);
        sfs.SendPlayerCustomData(data);
    }
}
