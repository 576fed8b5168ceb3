using System.Numerics;

namespace Server.Rooms.Deduction.Bots;

/// <summary>All bots of a match: lets them walk and think in turn.</summary>
abstract class Troop<T>(DeductionMatch match) where T : Bot
{
    const int kStepsAThought = 5;

    readonly List<Vector2> mPlaces = [];
    DateTimeOffset mLastStep;
    int mStep;

    public List<T> Bots { get; } = [];

    /// <summary>People may act just now. One of them may change that.</summary>
    protected virtual bool IsOpen => match.IsRunning;

    /// <summary>He is on the map and takes up room there.</summary>
    protected abstract bool Stands(Suspect suspect);

    /// <summary>He is free to go where he likes.</summary>
    protected virtual bool MayWalk(Suspect suspect) => match.Maze?.Has(suspect) == true ? match.Maze.HasStarted : suspect.IsGhost || Stands(suspect);

    /// <summary>How fast he goes, as a share of what he could.</summary>
    protected virtual float PaceOf(T bot) => match.Maze?.Has(bot.Me) == true ? bot.RacePace : 1;

    /// <summary>Who is new to this gets away if he runs.</summary>
    protected float PaceAfter(Bot bot, NewcomerRules newcomers) =>
        bot is Hunter { Prey: { } prey } && IsNew(prey, newcomers) ? newcomers.Pace : 1;

    /// <summary>A player in his first matches.</summary>
    protected bool IsNew(Suspect who, NewcomerRules newcomers) => !who.IsBot && who.Seat.Account.Played(match.Room.Plan.Mode) < newcomers.Matches;

    protected abstract T Make(Suspect suspect);

    /// <summary>Seconds before he can set out.</summary>
    protected virtual double HeldFor(Suspect suspect) => 0;

    public virtual void Begin()
    {
        foreach (Suspect suspect in match.Suspects.Where(s => s.IsBot && !s.HasLeft)) Bots.Add(Make(suspect));
        SetOut();
    }

    public virtual void Step()
    {
        float seconds = (float)Math.Min(0.2, (match.Now - mLastStep).TotalSeconds);
        mLastStep = match.Now;
        mStep++;
        mPlaces.Clear();
        foreach (Suspect suspect in match.Suspects)
            if (suspect.IsPlaying && Stands(suspect)) mPlaces.Add(suspect.Place);
        for (int i = 0; i < Bots.Count; i++)
        {
            T bot = Bots[i];
            if (bot.Me.HasLeft) continue;
            if (!IsOpen) return;
            // Gates open and people are locked up: what was a way may be none any more.
            if (bot.Me.IsPlaying) bot.Legs.Map = match.WaysOf(bot.Me);
            if ((mStep + i) % kStepsAThought == 0) bot.Think();
            if (IsOpen && MayWalk(bot.Me)) bot.Legs.Step(seconds, match.SpeedOf(bot.Me) * PaceOf(bot), mPlaces);
        }
    }

    /// <summary>He wakes up somewhere else.</summary>
    public void WasLed(Suspect who) => Of(who)?.Restart();

    protected T? Of(Suspect suspect) => Bots.Find(b => b.Me == suspect);

    /// <summary>Nobody starts off like a machine.</summary>
    protected void SetOut()
    {
        foreach (T bot in Bots.Where(b => !b.Me.HasLeft))
        {
            bot.Restart();
            bot.Do(Pause(HeldFor(bot.Me) + match.Chance.NextDouble() * 2.5));
        }
        mLastStep = match.Now;

        IEnumerable<bool> Pause(double seconds)
        {
            for (DateTimeOffset until = match.Now + TimeSpan.FromSeconds(seconds); match.Now < until;) yield return true;
        }
    }
}
