using Protocol;

namespace Server.Rooms.Shooter;

/// <summary>Chooses a bot's level to match the players' trophies, with easier ones for beginners and after lost matches.</summary>
static class BotLevels
{
    /// <summary>Index of the level in a match without players.</summary>
    const int kLevelAmongBots = 1;

    public static string For(ShooterMatch match, Fighter bot)
    {
        BotFighterRules.BotRules rules = match.Room.World.Content.Rules.Read<BotFighterRules>().Bots;
        List<Occupant> people = [.. match.Room.Players.Where(o => !o.IsBot)];
        if (people.Count == 0) return rules.Levels[kLevelAmongBots];
        bool isMate = people.Exists(p => p.SquadId == bot.SquadId);
        // If a beginner takes part, the bot's level depends on the beginner's number of matches, otherwise on the players' trophies. A row for trophies
        // includes its upper limit, a row for matches doesn't.
        int matches = FewestMatches(match);
        BotFighterRules.MatchesRow? beginners = Array.Find(rules.ByMatches, row => matches < row.UpTo);
        if (beginners is not null) return isMate ? beginners.Mates : beginners.Enemies;
        int trophies = (int)people.Average(p => p.Account.Trophies);
        string level = rules.ByTrophies.FirstOrDefault(r => trophies <= r.UpTo)?.Level ?? rules.Levels[^1];
        int lost = people.Min(p => p.Account.Statistics.GetValueOrDefault(Matches.kLostInARow));
        bool needsHelp = lost >= rules.LoseStreakHelp.After;
        if (isMate || !needsHelp) return level;
        int easier = Array.IndexOf(rules.Levels, level) - rules.LoseStreakHelp.LevelsDown;
        return rules.Levels[Math.Max(0, easier)];
    }

    /// <summary>Number of matches that the least experienced player has played; <see cref="int.MaxValue"/> if there are only bots.</summary>
    public static int FewestMatches(ShooterMatch match) => match.Room.Players.Where(o => !o.IsBot)
        .Select(p => p.Account.Statistics.GetValueOrDefault(PlayerStatistics.MATCHES)).DefaultIfEmpty(int.MaxValue).Min();
}
