using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points on the rope: the local player next to the gap, with the team behind them.</summary>
public sealed class TOWSpawnPositionScript : RoundSpots
{
    [Field] Node arrSpawnPointLeft = null!, arrSpawnPointRight = null!;

    protected override void SetPlayerSpawnList()
    {
        float apart = MatchRules.Of<RoundRules>().Rope.Apart;
        foreach (var team in SquidRound.Entered.GroupBy(player => player.Team == Player.RED_TEAM))
        {
            bool isLeft = team.Key;
            var first = (isLeft ? arrSpawnPointLeft : arrSpawnPointRight).WorldPosition;
            var next = new Vector2(isLeft ? -apart : apart, 0);
            foreach (var (place, player) in team.OrderByDescending(player => player.IsMe).Index()) dicPos[player.Id] = first + place * next;
        }
    }
}
