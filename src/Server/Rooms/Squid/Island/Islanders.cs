using System.Numerics;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>All bots on the island. They divide the work of their squads, and make way for players who come to do it.</summary>
sealed class Islanders(IslandMatch match, Roaming roaming)
{
    const int kStepsPerThought = 5;

    /// <summary>Seconds for which bots leave a mini-game to the player who has started it.</summary>
    const double kPlayTime = 60;

    readonly List<Islander> mBots = [];
    readonly List<Vector2> mPositions = [];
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
        mPositions.Clear();
        mPositions.AddRange(match.Present.Select(p => p.Place));
        foreach (IslandSquad squad in match.Squads)
            if (squad.IsReady) mReadySince.TryAdd(squad, Now);
        foreach (var (index, bot) in mBots.Index())
        {
            if (bot.Me.HasLeft) continue;
            if ((mStep + index) % kStepsPerThought == 0) bot.Think();
            // The bot may just have pressed the buzzer.
            if (!match.IsRoaming) return;
            bot.Legs.Step(seconds, match.WalkSpeed, mPositions);
        }
    }

    /// <summary>Players of the squad who are doing something.</summary>
    public IEnumerable<Contestant> Busy(IslandSquad squad) => squad.Present.Where(p => !p.IsBot && p.Seat.Visitor is not null
        && ((Now - p.Seat.LastSign).TotalSeconds < Rules.Idle || squad.Tasks.Exists(t => !t.IsDone && IsAt(p, t))));

    /// <summary>
    /// A mini-game that no player or other bot is doing; null if there is none. None is kept free for players who may never come, since the squad
    /// would then be late at every buzzer.
    /// </summary>
    public IslandTask? FreeGame(IslandSquad squad, Islander bot)
    {
        List<IslandTask> open = squad.Tasks.FindAll(t => t is { IsGame: true, IsDone: false } && !IsWantedByPlayer(squad, t)
            && !mBots.Exists(other => other != bot && other.Work == t));
        return open.Count == 0 ? null : open[Chance.Next(open.Count)];
    }

    /// <summary>Whether a player has come to do the mini-game that a bot is doing.</summary>
    public bool IsWantedByPlayer(IslandSquad squad, IslandTask task) => Busy(squad).Any(person => IsAt(person, task));

    /// <summary>An item that no other bot is going for; null if the squad needs no more.</summary>
    public Roaming.Thing? FreeThing(IslandSquad squad, Islander bot)
    {
        if (squad.Tasks.Find(t => t is { IsGame: false, IsDone: false }) is not { } task) return null;
        List<Islander> others = mBots.FindAll(other => other != bot && other.Target?.Kind == task.Item);
        int left = task.Needed - task.Collected - others.Count;
        if (left <= 0) return null;
        return roaming.Things.Where(t => !t.IsTaken && t.Kind == task.Item && !others.Exists(other => other.Target == t))
            .OrderBy(t => Vector2.Distance(t.At, bot.Me.Place) + Chance.Next(12)).FirstOrDefault();
    }

    /// <summary>Whether bots may press the buzzer. The players of the squad have the first right to do so.</summary>
    public bool MayPress(IslandSquad squad) => mReadySince.TryGetValue(squad, out DateTimeOffset since)
        && (!Busy(squad).Any() || (Now - since).TotalSeconds >= Rules.Patience);

    /// <summary>Whether the player is doing the mini-game. One who has walked away has given it up, since nobody can walk while playing it.</summary>
    bool IsAt(Contestant person, IslandTask task) => task.Started.TryGetValue(person, out DateTimeOffset since) && (Now - since).TotalSeconds < kPlayTime
        && roaming.IsAt(person, task.Id, match.Rules.Reach.Use);
}
