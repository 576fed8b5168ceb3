using Protocol.Rooms;

namespace Client;

/// <summary>The spawn points on the rope. Each team stands in a row from the middle outwards, with the local player in front.</summary>
public sealed class TOWSpawnPositionScript : RoundSpots
{
    [Field] Node arrSpawnPointLeft = null!, arrSpawnPointRight = null!;

    protected override void SetPlayerSpawnList()
    {
        float apart = MatchRules.Of<RoundRules>().Rope.Apart;
        foreach (var team in SquidRound.Entered.GroupBy(player => player.Team == Player.RED_TEAM))
        {
            bool isLeft = team.Key;
            var front = (isLeft ? arrSpawnPointLeft : arrSpawnPointRight).WorldPosition;
            var step = new Vector2(isLeft ? -apart : apart, 0);
            var fromFront = team.OrderByDescending(player => player.IsMe);
            foreach (var (place, player) in fromFront.Index()) dicPos[player.Id] = front + place * step;
        }
    }
}
