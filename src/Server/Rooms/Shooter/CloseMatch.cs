using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Keeps team matches with new players close: the team that falls behind gets better bots than the other one.</summary>
public sealed class CloseMatch(ShooterMatch match, BotFighterRules.CloseRules rules)
{
    readonly bool mIsOn = BotLevels.FewestMatches(match) < rules.FirstMatches;
    DateTimeOffset mNextCheckAt;

    /// <summary>
    /// Adjusts the bots once a second, so that the squad's lead approaches the one that the players have earned themselves. An earned lead counts only up to a
    /// limit, which is higher near the end.
    /// </summary>
    /// <param name="lead">Points by which the squad leads; negative if it is behind.</param>
    public void Step(string squad, int lead, double secondsLeft)
    {
        if (!mIsOn || match.Now < mNextCheckAt) return;
        mNextCheckAt = match.Now + TimeSpan.FromSeconds(1);
        bool isNearEnd = secondsLeft <= rules.LastSeconds;
        int limit = isNearEnd ? rules.LastEarnedLead : rules.EarnedLead;
        int fairLead = Math.Clamp(EarnedLead(squad), -limit, limit);
        if (isNearEnd) fairLead += FinalLead(squad);
        // Positive if the squad has too many points, negative if the other one has.
        int gap = lead - fairLead;
        BotFighterRules.GapRow row = rules.ByGap.First(r => Math.Abs(gap) < r.UpTo);
        // For a gap of 0 it doesn't matter which side counts, since small gaps have the same level for both.
        bool hasTooMany = gap > 0;
        string ownLevel = hasTooMany ? row.Ahead : row.Behind;
        string otherLevel = hasTooMany ? row.Behind : row.Ahead;
        foreach (Fighter bot in match.Fighters.Where(f => f.Occupant.IsBot)) SetLevel(bot, bot.SquadId == squad ? ownLevel : otherLevel);
    }

    /// <summary>The squad's lead in points, calculated only from the kills and deaths of players. Negative if it is behind.</summary>
    int EarnedLead(string squad)
    {
        int balance = 0;
        foreach (Fighter player in match.Fighters.Where(f => !f.Occupant.IsBot))
        {
            int own = player.Tally.Kills - player.Tally.Deaths;
            balance += player.SquadId == squad ? own : -own;
        }
        return balance * match.Rules.Score.Kill;
    }

    /// <summary>
    /// Points to add to the squad's fair lead near the end, since a draw would be dull. The squad with more players is granted the points of one kill, unless
    /// the players' own kills and deaths have put that squad behind. The result is negative if the other squad is granted them.
    /// </summary>
    int FinalLead(string squad)
    {
        List<Fighter> players = [.. match.Fighters.Where(f => !f.Occupant.IsBot)];
        int own = players.Count(f => f.SquadId == squad);
        int others = players.Count - own;
        int earnedLead = EarnedLead(squad);
        if (own > others && earnedLead >= 0) return match.Rules.Score.Kill;
        if (own < others && earnedLead <= 0) return -match.Rules.Score.Kill;
        return 0;
    }

    void SetLevel(Fighter bot, string level)
    {
        if (bot.Actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)?.difficultyLevel == level) return;
        match.State.Change<BotDifficultyLevel>(bot.Actor, Types.BOT_DIFFICULTY, l => l.difficultyLevel = level);
    }
}
