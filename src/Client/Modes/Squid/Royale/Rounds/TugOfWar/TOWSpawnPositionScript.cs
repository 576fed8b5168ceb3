using Protocol.Rooms;

namespace Client;

/// <summary>Who holds the rope where: I stand next to the gap, my team behind me.</summary>
public sealed class TOWSpawnPositionScript : RoundSpots
{
    [Field] Node arrSpawnPointLeft = null!, arrSpawnPointRight = null!;

    readonly Dictionary<string, Vector2> dicPos = [];

    public override Vector2 GetSpawnPos(Player player)
    {
        if (dicPos.Count == 0) SetPlayerSpawnList();
        return dicPos.GetValueOrDefault(player.Id, Node.WorldPosition);
    }

    void SetPlayerSpawnList()
    {
        float apart = MatchRules.Of<RoundRules>().Rope.Apart;
        foreach (var team in SquidRound.Entered.GroupBy(player => player.Team == TOWRopeScript.kLeft))
        {
            var first = (team.Key ? arrSpawnPointLeft : arrSpawnPointRight).WorldPosition;
            var next = new Vector2(team.Key ? -apart : apart, 0);
            foreach (var (place, player) in team.OrderByDescending(player => player.IsMe).Index()) dicPos[player.Id] = first + place * next;
        }
    }
}
