using System.Numerics;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The bots of a jailbreak match, robbers and cops.</summary>
sealed class PrisonBots(CopsMatch match) : BotGroup<Bot>(match)
{
    /// <summary>Seconds after which a cop who is still near the same place counts as guarding it.</summary>
    const double kGuardTime = 8;

    /// <summary>Distance within which a cop counts as being at the same place, in world units.</summary>
    const float kGuardDistance = 8;

    /// <summary>Seconds after the start at which the clients have opened the doors of all cells.</summary>
    readonly double mCellsOpenAfter = match.Rules.Cells.First + match.Rules.Cells.Next * match.Map.Gates.Count(gate => gate.IsCell);

    readonly Shouts mShouts = new(match, "QuickChatJailBreak");

    /// <summary>The cop who last scared a robber away from each crime, and the one who guards it. All robber bots share this knowledge.</summary>
    readonly Dictionary<string, (Suspect Cop, Vector2 At, DateTimeOffset When)> mLastScares = [], mGuards = [];
    DateTimeOffset mBegan;

    public CopsMatch Match { get; } = match;
    public PrisonBotRules.BotRules Rules { get; } = match.Room.Numbers<PrisonBotRules>().Bots;

    public double SecondsPlayed => (Match.Now - mBegan).TotalSeconds;

    /// <summary>Share of a match's usual length that is over, from 0 to 1.</summary>
    public double Played => Math.Min(1, SecondsPlayed / Match.Rules.Status["IN_PROGRESS"]);

    public override void Begin()
    {
        mBegan = Match.Now;
        base.Begin();
    }

    // Nobody hides or dies in this mode. Captured robbers stand in their cells.
    protected override bool Stands(Suspect suspect) => true;

    // A cop who has just captured a robber has to pause, and is invincible meanwhile.
    protected override bool MayWalk(Suspect suspect) =>
        suspect.IsDevil ? !Match.Of(suspect).IsInvincible : base.MayWalk(suspect);

    protected override float PaceOf(Bot bot)
    {
        float factor = bot switch
        {
            Guard { Prey: { } prey } => ChasePaceOf(bot, Rules.Newcomers) * SlowdownFor(prey),
            Robber { IsFleeing: true } => Rules.Flees,
            _ => 1,
        };
        return base.PaceOf(bot) * factor;
    }

    protected override double HeldFor(Suspect suspect) => suspect.IsDevil ? 0 : mCellsOpenAfter;

    protected override Bot Make(Suspect suspect) => suspect.IsDevil ? new Guard(this, suspect) : new Robber(this, suspect);

    /// <summary>Called when a bot gives up a crime to flee from a cop. A cop who is still there the next time counts as guarding the crime.</summary>
    public void WasScaredFrom(string crime, Suspect cop)
    {
        bool isStillThere = mLastScares.TryGetValue(crime, out var last) && last.Cop == cop && Vector2.Distance(last.At, cop.Place) < kGuardDistance;
        if (isStillThere)
        {
            // One visit may scare away several robbers.
            if ((Match.Now - last.When).TotalSeconds < kGuardTime) return;
            mGuards[crime] = last;
        }
        mLastScares[crime] = (cop, cop.Place, Match.Now);
    }

    /// <summary>Whether the cop guards the crime, and is still near it.</summary>
    public bool IsPostedAt(string crime, Suspect cop) =>
        mGuards.TryGetValue(crime, out var guard) && guard.Cop == cop && Vector2.Distance(guard.At, cop.Place) < kGuardDistance;

    public void SawCapture(Suspect cop, Suspect robber)
    {
        Of(cop)?.Restart();
        Of(robber)?.Restart();
        if (robber.IsBot) mShouts.Shout(robber, chance: Rules.Says, Rules.Lines.Caught);
    }

    /// <summary>Called when a cop hears of a crime. A bot may go there: the more crimes are done, the more likely.</summary>
    public void HeardCrime(Suspect cop, Suspect robber)
    {
        double shareDone = Match.Tasks.Done / (double)Match.Tasks.All;
        double chance = Rules.Listens * shareDone * shareDone;
        if (Of(cop) is Guard guard && Match.Chance.NextDouble() < chance) guard.Investigate(robber.Place);
    }

    /// <summary>Chance that a robber goes to free somebody instead of working: from `Frees` to `Rescues`, by the share of captured robbers.</summary>
    public double RescueChance => Rules.Frees + (Rules.Rescues - Rules.Frees) * Match.Captured.Count() / Match.Pumbles.Count();

    /// <summary>Whether bots that play cops ignore a robber. New players are left alone for a while at the start and after each release.</summary>
    public bool Spares(Suspect robber) => IsNew(robber, Rules.Newcomers) && (Match.Now - Match.Of(robber).FreeSince).TotalSeconds < Rules.Spares;

    /// <summary>
    /// Factor that slows a cop down while chasing a new player who is busy with a task, since the panel of the task hides the cop from them. 1 for all other
    /// robbers.
    /// </summary>
    float SlowdownFor(Suspect prey)
    {
        bool isAtWork = prey.Chores.Exists(chore => chore is { Started: not null, IsDone: false });
        return isAtWork && IsNew(prey, Rules.Newcomers) ? Rules.Ambles : 1;
    }

    public void SawRelease(Suspect robber) => Of(robber)?.Restart();
}
