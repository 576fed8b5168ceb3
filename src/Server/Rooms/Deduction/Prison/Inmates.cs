using System.Numerics;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The bots of the prison, robbers and cops.</summary>
sealed class Inmates(CopsMatch match) : Troop<Bot>(match)
{
    /// <summary>Who is still about the same place so many seconds later stands guard there.</summary>
    const double kStays = 8;
    const float kPost = 8;

    /// <summary>When every program has opened the doors of all cells.</summary>
    readonly double mCellsOpen = match.Rules.Cells.First + match.Rules.Cells.Next * match.Map.Gates.Count(gate => gate.IsCell);

    readonly Shouts mShouts = new(match, "QuickChatJailBreak");

    /// <summary>The cop who last drove a robber away from each crime, and who keeps doing so; that gets round.</summary>
    readonly Dictionary<string, (Suspect Cop, Vector2 At, DateTimeOffset When)> mScares = [], mPosts = [];
    DateTimeOffset mBegan;

    public CopsMatch Match { get; } = match;
    public InmatesRules.BotRules Rules { get; } = match.Room.Numbers<InmatesRules>().Bots;

    public double SecondsPlayed => (Match.Now - mBegan).TotalSeconds;

    /// <summary>Share of the match that is over.</summary>
    public double Played => Math.Min(1, SecondsPlayed / Match.Rules.Status["IN_PROGRESS"]);

    public override void Begin()
    {
        mBegan = Match.Now;
        base.Begin();
    }

    protected override bool Stands(Suspect suspect) => true;

    protected override bool MayWalk(Suspect suspect) =>
        suspect.IsDevil ? Match.Of(suspect).SafeUntil == default : base.MayWalk(suspect);

    protected override float PaceOf(Bot bot) => base.PaceOf(bot) * bot switch
    {
        Guard { Prey: { } prey } => PaceAfter(bot, Rules.Newcomers) * PaceTo(prey),
        Robber { IsOnTheRun: true } => Rules.Flees,
        _ => 1,
    };

    protected override double HeldFor(Suspect suspect) => suspect.IsDevil ? 0 : mCellsOpen;

    protected override Bot Make(Suspect suspect) => suspect.IsDevil ? new Guard(this, suspect) : new Robber(this, suspect);

    public void WasScaredFrom(string crime, Suspect cop)
    {
        if (mScares.TryGetValue(crime, out var last) && last.Cop == cop && Vector2.Distance(last.At, cop.Place) < kPost)
        {
            // one visit may drive away several
            if ((Match.Now - last.When).TotalSeconds < kStays) return;
            mPosts[crime] = last;
        }
        mScares[crime] = (cop, cop.Place, Match.Now);
    }

    public bool IsPostedAt(string crime, Suspect cop) =>
        mPosts.TryGetValue(crime, out var post) && post.Cop == cop && Vector2.Distance(post.At, cop.Place) < kPost;

    public void SawCapture(Suspect cop, Suspect robber)
    {
        Of(cop)?.Restart();
        Of(robber)?.Restart();
        if (robber.IsBot) mShouts.Shout(robber, Rules.Says, Rules.Lines.Caught);
    }

    /// <summary>The nearer the robbers are to the way out, the less else a cop has in his mind.</summary>
    public void HeardCrime(Suspect cop, Suspect robber)
    {
        double done = Match.Errands.Done / (double)Match.Errands.All;
        if (Of(cop) is Guard guard && Match.Chance.NextDouble() < Rules.Listens * done * done) guard.LookAt(robber.Place);
    }

    /// <summary>The more of them sit, the more urgent it is to free one.</summary>
    public double FreesNow => Rules.Frees + (Rules.Rescues - Rules.Frees) * Match.Captured.Count() / Match.Pumbles.Count();

    /// <summary>Whoever is new to it gets something done between one arrest and the next.</summary>
    public bool Spares(Suspect robber) => IsNew(robber, Rules.Newcomers) && (Match.Now - Match.Of(robber).FreeSince).TotalSeconds < Rules.Spares;

    /// <summary>A panel covers whoever comes: a newcomer has to find out first how one looks past it.</summary>
    float PaceTo(Suspect prey) =>
        IsNew(prey, Rules.Newcomers) && prey.Chores.Exists(chore => chore is { Started: not null, IsDone: false }) ? Rules.Ambles : 1;

    public void SawRelease(Suspect robber) => Of(robber)?.Restart();
}
