using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Keeps somebody's first team matches open to the end: the team that falls behind gets better bots, the other worse ones.</summary>
public sealed class CloseMatch(ShooterMatch match, BotFighterRules.CloseRules rules)
{
    readonly bool mIsOn = BotLevels.FewestMatches(match) < rules.FirstMatches;
    DateTimeOffset mLooksAt;

    /// <summary>Bots even out what bots have won, so that what the people do decides: a little for long, and in the last minute a lot.</summary>
    public void Step(string squad, int lead, double secondsLeft)
    {
        if (!mIsOn || match.Now < mLooksAt) return;
        mLooksAt = match.Now + TimeSpan.FromSeconds(1);
        int gap = lead - (secondsLeft > rules.LastSeconds
            ? Math.Clamp(EarnedLead(squad), -rules.EarnedLead, rules.EarnedLead)
            : Math.Clamp(EarnedLead(squad), -rules.LastEarnedLead, rules.LastEarnedLead) + LastWord(squad));
        BotFighterRules.GapRow row = rules.ByGap.First(r => Math.Abs(gap) < r.UpTo);
        foreach (Fighter bot in match.Fighters.Where(f => f.Occupant.IsBot)) SetLevel(bot, bot.SquadId == squad == gap > 0 ? row.Ahead : row.Behind);
    }

    /// <summary>What the people themselves have won or lost for that squad.</summary>
    int EarnedLead(string squad) =>
        match.Fighters.Where(f => !f.Occupant.IsBot).Sum(f => (f.Tally.Kills - f.Tally.Deaths) * (f.SquadId == squad ? 1 : -1)) * match.Rules.Score.Kill;

    /// <summary>Level is no end that anybody remembers: people who have held their own so far get the last kill.</summary>
    int LastWord(string squad)
    {
        int side = match.Fighters.Where(f => !f.Occupant.IsBot).Sum(f => f.SquadId == squad ? 1 : -1);
        return EarnedLead(squad) * side < 0 ? 0 : Math.Sign(side) * match.Rules.Score.Kill;
    }

    void SetLevel(Fighter bot, string level)
    {
        if (bot.Actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)?.difficultyLevel == level) return;
        match.State.Change<BotDifficultyLevel>(bot.Actor, Types.BOT_DIFFICULTY, l => l.difficultyLevel = level);
    }
}
