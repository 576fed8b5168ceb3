using System.Numerics;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>All bots on the island: they share out the work of their squads and make way for people who come to do it.</summary>
sealed class Islanders(IslandMatch match, Roaming roaming)
{
    const int kStepsAThought = 5;

    /// <summary>Somebody at a little game may need this long before a bot offers to do it.</summary>
    const double kAtWork = 60;

    readonly List<Islander> mBots = [];
    readonly List<Vector2> mPlaces = [];
    readonly Dictionary<IslandSquad, DateTimeOffset> mReadySince = [];
    DateTimeOffset mLastStep;
    int mStep;

    public IslanderRules.BotRules Rules => match.Islanders;
    public DateTimeOffset Now => match.Room.World.Now;
    public Random Chance => match.Room.World.Chance;

    public void Begin()
    {
        mBots.Clear();
        mReadySince.Clear();
        mBots.AddRange(match.Present.Where(p => p.IsBot).Select(bot => new Islander(this, roaming, match.SquadOf(bot), bot)));
        mLastStep = Now;
    }

    public void Step()
    {
        float seconds = (float)Math.Min(0.2, (Now - mLastStep).TotalSeconds);
        mLastStep = Now;
        mStep++;
        mPlaces.Clear();
        mPlaces.AddRange(match.Present.Select(p => p.Place));
        foreach (IslandSquad squad in match.Squads)
            if (squad.IsReady) mReadySince.TryAdd(squad, Now);
        foreach (var (index, bot) in mBots.Index())
        {
            if (bot.Me.HasLeft) continue;
            if ((mStep + index) % kStepsAThought == 0) bot.Think();
            // One of them may have pressed the buzzer a moment ago.
            if (!match.IsRoaming) return;
            bot.Legs.Step(seconds, match.WalkSpeed, mPlaces);
        }
    }

    /// <summary>People of the squad who are at something.</summary>
    public IEnumerable<Contestant> Busy(IslandSquad squad) => squad.Present.Where(p => !p.IsBot && p.Seat.Visitor is not null
        && ((Now - p.Seat.LastSign).TotalSeconds < Rules.Idle || squad.Tasks.Exists(t => !t.IsDone && IsAt(p, t))));

    /// <summary>A little game that no person is at, and no other bot. None is kept for who may never come: his squad would be late at every buzzer.</summary>
    public IslandTask? FreeGame(IslandSquad squad, Islander bot)
    {
        List<IslandTask> open = squad.Tasks.FindAll(t => t is { IsGame: true, IsDone: false } && !IsWished(squad, t)
            && !mBots.Exists(other => other != bot && other.Work == t));
        return open.Count == 0 ? null : open[Chance.Next(open.Count)];
    }

    /// <summary>Whether a person has come to do what a bot is at.</summary>
    public bool IsWished(IslandSquad squad, IslandTask task) => Busy(squad).Any(person => IsAt(person, task));

    /// <summary>A thing to be picked up that nobody else is after.</summary>
    public Roaming.Thing? FreeThing(IslandSquad squad, Islander bot)
    {
        if (squad.Tasks.Find(t => t is { IsGame: false, IsDone: false }) is not { } task) return null;
        List<Islander> others = mBots.FindAll(other => other != bot && other.Target?.Kind == task.Item);
        int left = task.Needed - task.Collected - others.Count;
        if (left <= 0) return null;
        return roaming.Things.Where(t => !t.IsTaken && t.Kind == task.Item && !others.Exists(other => other.Target == t))
            .OrderBy(t => Vector2.Distance(t.At, bot.Me.Place) + Chance.Next(12)).FirstOrDefault();
    }

    /// <summary>People have the first right to press.</summary>
    public bool MayPress(IslandSquad squad) => mReadySince.TryGetValue(squad, out DateTimeOffset since)
        && (!Busy(squad).Any() || (Now - since).TotalSeconds >= Rules.Patience);

    /// <summary>Whoever has walked on has given it up: nobody walks while he plays.</summary>
    bool IsAt(Contestant person, IslandTask task) => task.Started.TryGetValue(person, out DateTimeOffset since) && (Now - since).TotalSeconds < kAtWork
        && roaming.IsAt(person, task.Id, match.Rules.Reach.Use);
}
