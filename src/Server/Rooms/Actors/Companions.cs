namespace Server.Rooms;

/// <summary>Divides the players of a room into squads. Friends who have followed each other into the room fight together.</summary>
static class Companions
{
    /// <summary>Divides the players into squads. Players fill the first ones, bots the rest.</summary>
    public static List<List<Occupant>> Divide(IReadOnlyList<Occupant> players, int squads, int perSquad)
    {
        List<List<Occupant>> divided = [.. Enumerable.Range(0, squads).Select(_ => new List<Occupant>())];
        foreach (var friends in players.GroupBy(player => FirstOf(player, players)).OrderBy(group => group.Key.IsBot).ThenByDescending(group => group.Count()))
        {
            List<Occupant>? whole = divided.Find(squad => squad.Count + friends.Count() <= perSquad);
            foreach (Occupant friend in friends) (whole ?? divided.Find(squad => squad.Count < perSquad))?.Add(friend);
        }
        return divided;
    }

    /// <summary>The first of a group of friends, whom the others have followed directly or through each other.</summary>
    static Occupant FirstOf(Occupant player, IReadOnlyList<Occupant> players)
    {
        Occupant first = player;
        for (int steps = 0; steps < players.Count && players.FirstOrDefault(other => other.Account.Id == first.Follows) is { } friend; steps++) first = friend;
        return first;
    }
}
