namespace Server;

/// <summary>The trophy road: its steps, what each one gives, and the boards that rank players.</summary>
public sealed record LeagueRules
{
    public required string Id { get; init; }
    public required string Title { get; init; }
    public required int Lasts { get; init; }
    public required LeagueLevels Levels { get; init; }
    public required IReadOnlyList<int> LeagueOfDivision { get; init; }
    public required SeasonEndRules SeasonEnd { get; init; }
    public required IReadOnlyList<BoardRules> Boards { get; init; }

    /// <summary>Which share of their trophies the game's own people win again each day.</summary>
    public required double PeopleWinADay { get; init; }
}

/// <summary>The steps of the road, in the form that the client reads.</summary>
public sealed record LeagueLevels(IReadOnlyList<LeagueLevel> Lvls);

/// <summary>One step: its number, its first and last trophy and its rewards.</summary>
public sealed record LeagueLevel(int Lv, int Sp, int Ep, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);

/// <summary>Which share of the trophies above a line stays for the next season.</summary>
public sealed record SeasonEndRules(int Above, double Keeps);

/// <summary>A ranking by trophies; one that resets counts those won since, and another may show how it stood before.</summary>
public sealed record BoardRules(string Id, int Resets, string? PreviousOf);
