namespace Server.Rooms;

/// <summary>Divides a room into squads so that friends who followed each other into it fight together.</summary>
static class Companions
{
    /// <summary>People fill the first squads, bots the rest.</summary>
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

    /// <summary>Whom his friends followed, over as many steps as it takes.</summary>
    static Occupant FirstOf(Occupant player, IReadOnlyList<Occupant> players)
    {
        Occupant first = player;
        for (int steps = 0; steps < players.Count && players.FirstOrDefault(other => other.Account.Id == first.Follows) is { } friend; steps++) first = friend;
        return first;
    }
}
