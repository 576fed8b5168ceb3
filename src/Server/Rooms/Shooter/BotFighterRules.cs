namespace Server.Rooms.Shooter;

/// <summary>What only the server knows of `rules/shooter`: how good its bots are.</summary>
[Table("shooter")]
public sealed record BotFighterRules(BotFighterRules.BotRules Bots)
{
    public sealed record BotRules
    {
        public required string[] Levels { get; init; }
        public required MatchesRow[] ByMatches { get; init; }
        public required TrophiesRow[] ByTrophies { get; init; }
        public required HelpRow LoseStreakHelp { get; init; }
    }

    /// <summary>For players with few matches.</summary>
    public sealed record MatchesRow(int UpTo, string Mates, string Enemies);

    /// <summary>For everybody else.</summary>
    public sealed record TrophiesRow(int UpTo, string Level);

    /// <summary>Easier enemies after lost matches.</summary>
    public sealed record HelpRow
    {
        public required int After { get; init; }
        public required int LevelsDown { get; init; }
    }
}
