namespace Server;

/// <summary>The trophy road: its steps, what each one gives, and the boards that rank players.</summary>
[Table("league")]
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
