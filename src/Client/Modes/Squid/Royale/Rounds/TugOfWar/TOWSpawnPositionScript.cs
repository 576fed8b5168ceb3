using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points on the rope. Each team stands in a row from the middle outwards, with the local player in front.</summary>
public sealed class TOWSpawnPositionScript : RoundSpots
{
    [Field] Node arrSpawnPointLeft = null!, arrSpawnPointRight = null!;

    protected override void SetPlayerSpawnList()
    {
        float apart = MatchRules.Of<RoundRules>().Rope.Apart;
        var players = SquidRound.Entered;
        PlaceTeam(players.Where(player => player.Team == Player.RED_TEAM), arrSpawnPointLeft.WorldPosition, step: new(-apart, 0));
        PlaceTeam(players.Where(player => player.Team != Player.RED_TEAM), arrSpawnPointRight.WorldPosition, step: new(apart, 0));
    }

    void PlaceTeam(IEnumerable<Player> team, Vector2 front, Vector2 step)
    {
        var fromFront = team.OrderByDescending(player => player.IsMe);
        foreach (var (place, player) in fromFront.Index()) dicPos[player.Id] = front + place * step;
    }
}
