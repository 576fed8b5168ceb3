namespace Server.Rooms.Shooter;

/// <summary>How good the bots are, from `rules/shooter`. Only the server reads this.</summary>
[Table("shooter")]
public sealed record BotFighterRules(BotFighterRules.BotRules Bots)
{
    public sealed record BotRules
    {
        /// <summary>Bot levels for matches without beginners, the easiest first.</summary>
        public required string[] Levels { get; init; }
        public required MatchesRow[] ByMatches { get; init; }
        public required TrophiesRow[] ByTrophies { get; init; }
        public required HelpRow LoseStreakHelp { get; init; }
        public required CloseRules CloseMatch { get; init; }
    }

    /// <summary>Bot levels for players who have played fewer than <see cref="UpTo"/> matches.</summary>
    public sealed record MatchesRow(int UpTo, string Mates, string Enemies);

    /// <summary>
    /// Bot level for players with at most <see cref="UpTo"/> trophies, once they have played too many matches for a <see cref="MatchesRow"/>.
    /// </summary>
    public sealed record TrophiesRow(int UpTo, string Level);

    /// <summary>Easier enemies after lost matches.</summary>
    public sealed record HelpRow
    {
        public required int After { get; init; }
        public required int LevelsDown { get; init; }
    }

    /// <summary>How the bots keep a team match close if a player in it has played fewer than <see cref="FirstMatches"/> matches.</summary>
    public sealed record CloseRules
    {
        public required int FirstMatches { get; init; }
        public required double LastSeconds { get; init; }

        /// <summary>
        /// Greatest lead in points that the bots leave to a team whose players have earned it themselves. In the last <see cref="LastSeconds"/> seconds,
        /// <see cref="LastEarnedLead"/> counts instead.
        /// </summary>
        public required int EarnedLead { get; init; }
        public required int LastEarnedLead { get; init; }
        public required GapRow[] ByGap { get; init; }
    }

    /// <summary>
    /// Bot levels while the lead differs by fewer than <see cref="UpTo"/> points from the fair one, which <see cref="CloseMatch"/> calculates.
    /// </summary>
    /// <param name="Ahead">Level of the bots in the team that has more points than would be fair, even if it doesn't lead.</param>
    /// <param name="Behind">Level of the bots in the other team.</param>
    public sealed record GapRow(int UpTo, string Ahead, string Behind);
}
