using System.Numerics;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for the group of all bots in a match. Moves them, and lets them think in turn.</summary>
abstract class BotGroup<T>(DeductionMatch match) where T : Bot
{
    /// <summary>Steps of the room from one thought of a bot to the next. They take a quarter of a second.</summary>
    const int kStepsPerThought = 5;

    /// <summary>Greatest number of seconds that bots walk in one step, so that they don't leap after a pause.</summary>
    const double kMaxStepTime = 0.2;

    /// <summary>Longest random pause before a bot sets out, in seconds.</summary>
    const double kMaxPause = 2.5;

    readonly List<Vector2> mPlaces = [];
    DateTimeOffset mLastStep;
    int mStep;

    public List<T> Bots { get; } = [];

    /// <summary>True while players may act. The action of a single bot can change this.</summary>
    protected virtual bool IsOpen => match.IsRunning;

    /// <summary>Whether the figure stands on the map, so that others have to avoid it.</summary>
    protected abstract bool Stands(Suspect suspect);

    protected virtual bool MayWalk(Suspect suspect)
    {
        if (match.Maze?.Has(suspect) == true) return match.Maze.HasStarted;
        return suspect.IsGhost || Stands(suspect);
    }

    /// <summary>The bot's speed at the moment, as a share of its full speed.</summary>
    protected virtual float PaceOf(T bot) => match.Maze?.Has(bot.Me) == true ? bot.RacePace : 1;

    /// <summary>Share of the full speed at which the bot runs: less than 1 while it chases a newcomer, who can then get away.</summary>
    protected float ChasePaceOf(Bot bot, NewcomerRules newcomers)
    {
        if (bot is not Hunter { Prey: { } prey }) return 1;
        return IsNew(prey, newcomers) ? newcomers.Pace : 1;
    }

    /// <summary>Whether the suspect is a player, not a bot, who has played only a few matches of this mode.</summary>
    protected bool IsNew(Suspect who, NewcomerRules newcomers) => !who.IsBot && who.Seat.Account.Played(match.Room.Plan.Mode) < newcomers.Matches;

    protected abstract T Make(Suspect suspect);

    /// <summary>Seconds for which the bot can't set out yet, for example because its cell is still shut.</summary>
    protected virtual double HeldFor(Suspect suspect) => 0;

    public virtual void Begin()
    {
        foreach (Suspect suspect in match.Suspects.Where(s => s.IsBot && !s.HasLeft)) Bots.Add(Make(suspect));
        SetOut();
    }

    public virtual void Step()
    {
        float seconds = (float)Math.Min(kMaxStepTime, (match.Now - mLastStep).TotalSeconds);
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
            // Ways may have opened or closed, for example by a gate or because the bot was captured.
            if (bot.Me.IsPlaying) bot.Legs.Map = match.MapFor(bot.Me);
            bool isTurnToThink = (mStep + i) % kStepsPerThought == 0;
            if (isTurnToThink) bot.Think();
            if (IsOpen && MayWalk(bot.Me)) bot.Legs.Step(seconds, match.SpeedOf(bot.Me) * PaceOf(bot), mPlaces);
        }
    }

    /// <summary>Called when the game has moved a player to another place. A bot drops its plan.</summary>
    public void WasLed(Suspect who) => Of(who)?.Restart();

    protected T? Of(Suspect suspect) => Bots.Find(b => b.Me == suspect);

    /// <summary>Lets all bots set out, each after a short pause of its own.</summary>
    protected void SetOut()
    {
        foreach (T bot in Bots.Where(b => !b.Me.HasLeft))
        {
            bot.Restart();
            bot.Do(Pause(HeldFor(bot.Me) + match.Chance.NextDouble() * kMaxPause));
        }
        mLastStep = match.Now;

        IEnumerable<WaitFor> Pause(double seconds)
        {
            DateTimeOffset until = match.Now + TimeSpan.FromSeconds(seconds);
            while (match.Now < until) yield return WaitFor.NextThought;
        }
    }
}
