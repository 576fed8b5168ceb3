namespace Server;

/// <summary>The people who are always there: they fill rooms and boards, make friends and chat.</summary>
public sealed record PeopleRules
{
    public required IReadOnlyList<Person> People { get; init; }
    public required int FriendsFromStart { get; init; }

    /// <summary>Seconds until a friend request is accepted, from and to.</summary>
    public required IReadOnlyList<int> AcceptAfter { get; init; }

    public required RequestRules SendRequests { get; init; }
}

/// <summary>One of them; hat, pet and hero are numbers of items.</summary>
public sealed record Person(int N, string Name, string Country, int Trophies, int Level, int Games, int Wins, int Kills, int Deaths, int Hero, int HeroLevel, int Colour, int Hat, int Pet);

/// <summary>When they ask players to be friends.</summary>
public sealed record RequestRules(int AfterMatches, int Every, int Most);
