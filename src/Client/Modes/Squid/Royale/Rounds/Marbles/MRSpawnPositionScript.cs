using Protocol.Rooms;

namespace Client;

/// <summary>Where the pairs of players stand in the crowd. The first player of each pair stands on the left.</summary>
public sealed class MRSpawnPositionScript : RoundSpots
{
    static readonly Vector2 sSideOffset = new(0.25f, 0);

    [Field] MapView SpawnPos = null!;

    readonly Dictionary<string, Vector2> dicLeftPlrPos = [], dicRightPlrPos = [];
    readonly Dictionary<string, Node> dicGoRing = [];
    List<MarblePlayerPosScript> listPos = [];

    public override Vector2 GetSpawnPos(Player player)
    {
        SetPlayerSpawnList();
        return dicRightPlrPos.TryGetValue(player.Id, out var right) ? right : dicLeftPlrPos.GetValueOrDefault(player.Id, Node.WorldPosition);
    }

    public bool IsPlayerLeftSide(string playerId) => dicLeftPlrPos.ContainsKey(playerId);

    public bool IsPlayerRightSide(string playerId) => dicRightPlrPos.ContainsKey(playerId);

    /// <summary>Hides the ring of a pair whose duel is over.</summary>
    public void HideRingForThatPlayerTeam(string sTeam)
    {
        if (dicGoRing.TryGetValue(sTeam, out var ring)) ring.Active = false;
    }

    protected override void SetPlayerSpawnList()
    {
        if (dicGoRing.Count > 0) return;
        var spots = SpawnPos.All("trLeft").Zip(SpawnPos.All("trRight"), SpawnPos.All("trRing"));
        listPos = [.. spots.Select(spot => new MarblePlayerPosScript(spot.First, spot.Second, spot.Third))];
        var teams = GameManager.GetInstance().GameData.Game?.Teams ?? [];
        foreach (var (team, spot) in teams.Zip(listPos))
        {
            dicGoRing[team.Id] = spot.trRing;
            spot.trRing.Active = team is { WonBy: "", PlayersInTeam.Count: 2 };
            if (team.PlayersInTeam.ElementAtOrDefault(0) is { } first) dicLeftPlrPos[first] = spot.trLeft.WorldPosition - sSideOffset;
            if (team.PlayersInTeam.ElementAtOrDefault(1) is { } second) dicRightPlrPos[second] = spot.trRight.WorldPosition + sSideOffset;
        }
    }
}
