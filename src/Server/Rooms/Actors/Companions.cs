namespace Server.Rooms;

/// <summary>
/// Divides the players of a room into squads. Friends who have followed each other into the room fight together if a squad has room for all of them.
/// </summary>
static class Companions
{
    public static List<List<Occupant>> Divide(IReadOnlyList<Occupant> players, int squads, int perSquad)
    {
        List<List<Occupant>> divided = [.. Enumerable.Range(0, squads).Select(_ => new List<Occupant>())];
        var groups = players
            .GroupBy(player => FirstOf(player, players))
            .OrderBy(group => group.Key.IsBot)
            .ThenByDescending(group => group.Count());
        foreach (var friends in groups)
        {
            // Friends are separated only if no squad has room for all of them.
            List<Occupant>? common = divided.Find(squad => squad.Count + friends.Count() <= perSquad);
            foreach (Occupant friend in friends)
            {
                // Null if all squads are full. The player then gets none.
                List<Occupant>? own = common ?? divided.Find(squad => squad.Count < perSquad);
                own?.Add(friend);
            }
        }
        return divided;
    }

    /// <summary>The first of a group of friends, whom the others have followed directly or through each other.</summary>
    static Occupant FirstOf(Occupant player, IReadOnlyList<Occupant> players)
    {
        Occupant first = player;
        // Friends may have followed each other in a circle, so the number of steps is limited. They aren't grouped then.
        for (int steps = 0; steps < players.Count; steps++)
        {
            if (players.FirstOrDefault(other => other.Account.Id == first.Follows) is not { } friend) break;
            first = friend;
        }
        return first;
    }
}
