using System.Numerics;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>All bots on the island. They divide the work of their squads, and make way for players who come to do it.</summary>
sealed class Islanders(IslandMatch match, Roaming roaming)
{
    /// <summary>Number of the room's steps from one call of <see cref="Islander.Think"/> to the next, for each bot.</summary>
    const int kStepsPerThought = 5;

    /// <summary>Greatest number of seconds that bots walk in one step, so that they don't leap after a pause.</summary>
    const double kMaxStepTime = 0.2;

    /// <summary>A bot may choose an item that is farther away than the nearest one, but by less than this many units.</summary>
    const int kMaxDetour = 12;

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
        float seconds = (float)Math.Min(kMaxStepTime, (Now - mLastStep).TotalSeconds);
        mLastStep = Now;
        mStep++;
        mPositions.Clear();
        mPositions.AddRange(match.Present.Select(p => p.Place));
        foreach (IslandSquad squad in match.Squads)
            if (squad.IsReady) mReadySince.TryAdd(squad, Now);
        foreach (var (index, bot) in mBots.Index())
        {
            if (bot.Me.HasLeft) continue;
            bool isTurnToThink = (mStep + index) % kStepsPerThought == 0;
            if (isTurnToThink) bot.Think();
            // The bot may just have pressed the buzzer.
            if (!match.IsRoaming) return;
            bot.Legs.Step(seconds, match.WalkSpeed, mPositions);
        }
    }

    /// <summary>The squad's connected players, without bots, who have acted lately or are doing a mini-game.</summary>
    public IEnumerable<Contestant> Busy(IslandSquad squad)
    {
        return squad.Present.Where(IsBusy);

        bool IsBusy(Contestant member)
        {
            bool isConnected = member.Seat.Visitor is not null;
            if (member.IsBot || !isConnected) return false;
            bool hasActedLately = (Now - member.Seat.LastSign).TotalSeconds < Rules.Idle;
            return hasActedLately || squad.Tasks.Exists(task => !task.IsDone && IsAt(member, task));
        }
    }

    /// <summary>
    /// Chooses a mini-game of the squad that no player or other bot is doing; null if there is none. No mini-games are reserved for players: if nobody came to
    /// do them, the squad would be late at every buzzer.
    /// </summary>
    public IslandTask? FreeGame(IslandSquad squad, Islander bot)
    {
        List<IslandTask> free = squad.Tasks.FindAll(task => task is { IsGame: true, IsDone: false } && !IsWantedByPlayer(squad, task) && !IsWantedByBot(task));
        return free.Count == 0 ? null : free[Chance.Next(free.Count)];

        bool IsWantedByBot(IslandTask task) => mBots.Exists(other => other != bot && other.Work == task);
    }

    /// <summary>Whether a player of the squad is doing this mini-game.</summary>
    public bool IsWantedByPlayer(IslandSquad squad, IslandTask task) => Busy(squad).Any(person => IsAt(person, task));

    /// <summary>An item that the squad still needs and no other bot is going for, preferably one near the bot; null if there is none.</summary>
    public Roaming.Thing? FreeThing(IslandSquad squad, Islander bot)
    {
        if (squad.Tasks.Find(t => t is { IsGame: false, IsDone: false }) is not { } task) return null;
        // These bots are all in the same squad, since each squad collects a different kind of item.
        List<Islander> others = mBots.FindAll(other => other != bot && other.Target?.Kind == task.Item);
        int left = task.Needed - task.Collected - others.Count;
        if (left <= 0) return null;
        IEnumerable<Roaming.Thing> free = roaming.Things.Where(thing => !thing.IsTaken && thing.Kind == task.Item && !IsWantedByBot(thing));
        return free.OrderBy(thing => Vector2.Distance(thing.At, bot.Me.Place) + Chance.Next(kMaxDetour)).FirstOrDefault();

        bool IsWantedByBot(Roaming.Thing thing) => others.Exists(other => other.Target == thing);
    }

    /// <summary>Whether the squad's bots may press the buzzer now. For some time they leave that to the squad's players.</summary>
    public bool MayPress(IslandSquad squad)
    {
        if (!mReadySince.TryGetValue(squad, out DateTimeOffset since)) return false;
        return (Now - since).TotalSeconds >= Rules.Patience || !Busy(squad).Any();
    }

    /// <summary>Whether the player is doing the mini-game. One who has walked away has given it up, since nobody can walk while playing it.</summary>
    bool IsAt(Contestant person, IslandTask task)
    {
        if (!task.Started.TryGetValue(person, out DateTimeOffset since)) return false;
        bool isInTime = (Now - since).TotalSeconds < kPlayTime;
        return isInTime && roaming.IsAt(person, task.Id, match.Rules.Reach.Use);
    }
}
