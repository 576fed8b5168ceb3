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
        public required CloseRules CloseMatch { get; init; }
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

    /// <summary>How somebody's first team matches are kept open.</summary>
    public sealed record CloseRules
    {
        public required int FirstMatches { get; init; }
        public required double LastSeconds { get; init; }

        /// <summary>So many points the people can be ahead or behind by their own doing before the bots answer.</summary>
        public required int EarnedLead { get; init; }
        public required int LastEarnedLead { get; init; }
        public required GapRow[] ByGap { get; init; }
    }

    /// <summary>How good the bots of the leading team and of the other are, with a lead below that.</summary>
    public sealed record GapRow(int UpTo, string Ahead, string Behind);
}
