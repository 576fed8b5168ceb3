namespace Server;

/// <summary>The trophy road with the rewards of its steps, and the leaderboards.</summary>
[Table("league")]
public sealed record LeagueRules
{
    public required string Id { get; init; }
    public required string Title { get; init; }

    /// <summary>Length of a season, in seconds.</summary>
    public required int Lasts { get; init; }
    public required LeagueLevels Levels { get; init; }

    /// <summary>For each step of the trophy road, the number of the league to which it belongs.</summary>
    public required IReadOnlyList<int> LeagueOfDivision { get; init; }
    public required SeasonEndRules SeasonEnd { get; init; }
    public required IReadOnlyList<BoardRules> Boards { get; init; }

    /// <summary>Share of its trophies that an average bot wins in a day.</summary>
    public required double PeopleWinADay { get; init; }
}
