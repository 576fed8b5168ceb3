using Protocol.Rooms;

namespace Client;

/// <summary>The nine tiles of the block on screen, row by row. Four of them are the seats of the players.</summary>
public sealed class CoinFrenzyBlockManager : Component
{
    [Field] MapView mMap = null!;
    [Field] Template mTile = null!;

    readonly List<CoinFrenzyTile> mTiles = [];
    int mWatchedBlock;

    public IReadOnlyList<CoinFrenzyTile> listTiles => mTiles;

    /// <summary>Index of the block on screen: the player's own, or the one that a spectator has chosen.</summary>
    public int iBlockPos => PartyRoom.IsWatching ? mWatchedBlock : CoinFrenzySpawnPosition.GetMyGridInfo(PartyRoom.Me).MyBlockIndex;

    /// <summary>Id of the team whose players sit on the block on screen, as in the room's state.</summary>
    public string TeamId => Ids.TEAM_IDS[iBlockPos];

    protected override void OnCreated()
    {
        foreach (var mapTile in mMap.All("listTiles"))
        {
            var tile = mTile.Make(Node).Get<CoinFrenzyTile>()!;
            tile.Node.Active = true;
            tile.Node.WorldPosition = mapTile.WorldPosition;
            tile.MapNode = mapTile;
            mTiles.Add(tile);
        }
    }

    public void ShowTeamBlock(int index)
    {
        mWatchedBlock = Math.Clamp(index, 0, Ids.TEAM_IDS.Count - 1);
        SetTileColor();
    }

    /// <summary>Colours the tiles like the squad, if each squad has a block of its own.</summary>
    void SetTileColor()
    {
        if (!CoinFrenzySpawnPosition.GetGFGMode() || DPGUIColorInfoHandler.Instance.m_teamColorInfo.ElementAtOrDefault(iBlockPos) is not { } squad) return;
        foreach (var tile in mTiles) tile.SetPlaformColor(squad.TeamId);
    }

    public void InitBlockCoin(List<int> listCoinsForCurrWave)
    {
        int low = listCoinsForCurrWave.Min(), max = listCoinsForCurrWave.Max();
        foreach (var (tile, count) in mTiles.Zip(listCoinsForCurrWave)) tile.InitTileWithCoins(count, max, low);
    }

    public void ResetVariables() => mTiles.ForEach(tile => tile.ResetVariables());
}
