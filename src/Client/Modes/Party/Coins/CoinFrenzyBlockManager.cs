using Protocol.Rooms;

namespace Client;

/// <summary>The nine tiles of the room in the picture, row by row.</summary>
public sealed class CoinFrenzyBlockManager : Component
{
    [Field] MapView mMap = null!;
    [Field] Template mTile = null!;

    readonly List<CoinFrenzyTile> mTiles = [];
    int mWatched;

    public IReadOnlyList<CoinFrenzyTile> listTiles => mTiles;

    /// <summary>Which of the rooms it is: mine, or the one that I watch.</summary>
    public int iBlockPos => PartyRoom.IsWatching ? mWatched : CoinFrenzySpawnPosition.GetMyGridInfo(PartyRoom.Me).MyBlockIndex;

    /// <summary>Its id in the match.</summary>
    public string Room => Ids.TEAM_IDS[iBlockPos];

    protected override void OnCreated()
    {
        foreach (var look in mMap.All(nameof(listTiles)))
        {
            var tile = mTile.Make(Node).Get<CoinFrenzyTile>()!;
            tile.Node.Active = true;
            tile.Node.WorldPosition = look.WorldPosition;
            tile.Look = look;
            mTiles.Add(tile);
        }
    }

    public void ShowTeamBlock(int index)
    {
        mWatched = Math.Clamp(index, 0, Ids.TEAM_IDS.Count - 1);
        SetTileColor();
    }

    /// <summary>Where each squad sits round a chest of its own, all tiles have its colour.</summary>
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
