using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Keeps a player's first team matches close: the team that falls behind gets better bots, the other worse ones.</summary>
public sealed class CloseMatch(ShooterMatch match, BotFighterRules.CloseRules rules)
{
    readonly bool mIsOn = BotLevels.FewestMatches(match) < rules.FirstMatches;
    DateTimeOffset mNextCheckAt;

    /// <summary>
    /// Adjusts the bots so that they even out every lead but the one that players have earned themselves. An earned lead counts only up to a limit, which
    /// is higher in the last minute.
    /// </summary>
    public void Step(string squad, int lead, double secondsLeft)
    {
        if (!mIsOn || match.Now < mNextCheckAt) return;
        mNextCheckAt = match.Now + TimeSpan.FromSeconds(1);
        int fairLead = secondsLeft > rules.LastSeconds
            ? Math.Clamp(EarnedLead(squad), -rules.EarnedLead, rules.EarnedLead)
            : Math.Clamp(EarnedLead(squad), -rules.LastEarnedLead, rules.LastEarnedLead) + FinalLead(squad);
        int gap = lead - fairLead;
        BotFighterRules.GapRow row = rules.ByGap.First(r => Math.Abs(gap) < r.UpTo);
        foreach (Fighter bot in match.Fighters.Where(f => f.Occupant.IsBot))
        {
            bool isAhead = bot.SquadId == squad ? gap > 0 : gap <= 0;
            SetLevel(bot, isAhead ? row.Ahead : row.Behind);
        }
    }

    /// <summary>Points by which the squad would lead if the kills and deaths of bots didn't count. Negative if it would be behind.</summary>
    int EarnedLead(string squad)
    {
        int kills = 0;
        foreach (Fighter player in match.Fighters.Where(f => !f.Occupant.IsBot))
        {
            int own = player.Tally.Kills - player.Tally.Deaths;
            kills += player.SquadId == squad ? own : -own;
        }
        return kills * match.Rules.Score.Kill;
    }

    /// <summary>
    /// Points by which the squad should be ahead at the end; negative if it should be behind. A draw would be a dull end, so the squad with more players gets a
    /// lead of one kill, unless the players' own kills and deaths have put it behind.
    /// </summary>
    int FinalLead(string squad)
    {
        // Positive if most players are in this squad, negative if they are in the other one.
        int side = match.Fighters.Where(f => !f.Occupant.IsBot).Sum(f => f.SquadId == squad ? 1 : -1);
        bool haveLost = EarnedLead(squad) * side < 0;
        return haveLost ? 0 : Math.Sign(side) * match.Rules.Score.Kill;
    }

    void SetLevel(Fighter bot, string level)
    {
        if (bot.Actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)?.difficultyLevel == level) return;
        match.State.Change<BotDifficultyLevel>(bot.Actor, Types.BOT_DIFFICULTY, l => l.difficultyLevel = level);
    }
}
