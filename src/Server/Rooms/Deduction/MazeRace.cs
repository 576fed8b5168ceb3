using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The maze of a map, from one race through it to the next.</summary>
public abstract class MazeRace(DeductionMatch match, MazeRules rules)
{
    /// <summary>Beyond the line, for who is a little late in telling.</summary>
    const float kPastFinish = 1.5f;

    readonly List<Suspect> mRacers = [], mWatchers = [];
    DateTimeOffset mUntil = DateTimeOffset.MaxValue;
    int mIndex;

    public MazeRules Rules => rules;
    public MazeStatus Status { get; private set; } = MazeStatus.DISABLED;

    /// <summary>Whom the last race was about, if anybody.</summary>
    public string Named { get; protected set; } = "";

    /// <summary>People run, or are about to, or are told who came in.</summary>
    public bool IsRunning => Status is MazeStatus.STARTING or MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION;
    public MapMaze? Layout => mRacers.Count > 0 ? match.Map.Mazes[mIndex] : null;

    /// <summary>The gate is up and they run.</summary>
    public bool HasStarted => Status == MazeStatus.IN_MAZE && (mUntil - match.Now).TotalSeconds < rules.Race;

    /// <summary>The maze with what is in everybody's way: until it starts that is also the gate.</summary>
    public MapLayout Ways => HasStarted || Layout is not { Gate.Solid: { } gate } maze ? Layout!
        : maze.Once("shut", () => maze.With(new MapSolids { High = maze.Solids.High, Low = [.. maze.Solids.Low, new MapShape(gate)] }));

    protected IReadOnlyList<Suspect> Racers => mRacers;

    /// <summary>Those who have to run.</summary>
    protected abstract IEnumerable<Suspect> Entrants { get; }

    /// <summary>Those who fly along above the hedges.</summary>
    protected virtual IEnumerable<Suspect> Onlookers => [];

    public bool Has(Suspect who) => mRacers.Contains(who);

    public bool IsWatchedBy(Suspect who) => mWatchers.Contains(who);

    public void Begin()
    {
        if (match.Room.Settings.MazeEnabled) Enter(MazeStatus.IN_COOLDOWN, rules.First);
    }

    public virtual void Step()
    {
        if (match.Now < mUntil) return;
        switch (Status)
        {
            case MazeStatus.IN_COOLDOWN: Enter(MazeStatus.AVAILABLE, 0); break;
            case MazeStatus.STARTING: Race(); break;
            case MazeStatus.IN_MAZE: RunOut(); break;
            case MazeStatus.IN_MAZE_EJECTION: BringBack(); break;
        }
    }

    /// <summary>He says that he is through.</summary>
    public abstract void Finish(Suspect who);

    /// <summary>The time is up before it was decided.</summary>
    protected abstract void RunOut();

    /// <summary>Where he goes after the race.</summary>
    protected abstract Vector2 WayBack(Suspect racer);

    protected abstract KeyValues Describe(ClassicSeat reader, Suspect racer);

    protected bool IsThrough(Suspect who) => HasStarted && Has(who) && who.IsPlaying && Layout!.Finish.Grown(kPastFinish).Contains(who.Place);

    protected void Announce() => Enter(MazeStatus.STARTING, rules.Countdown);

    protected void End(string named)
    {
        Named = named;
        Enter(MazeStatus.IN_MAZE_EJECTION, rules.Ejection);
    }

    protected virtual void Race()
    {
        mRacers.AddRange(Entrants);
        if (mRacers.Count == 0)
        {
            Enter(MazeStatus.IN_COOLDOWN, rules.First);
            return;
        }
        Named = "";
        mIndex = match.Chance.Next(match.Map.Mazes.Length);
        Vector2[] starts = match.Map.Mazes[mIndex].Starts;
        mWatchers.AddRange(Onlookers);
        foreach (Suspect there in mRacers.Concat(mWatchers)) match.Lead(there, starts[there.Seat.Spawn % starts.Length]);
        Enter(MazeStatus.IN_MAZE, rules.Race + rules.Gates);
    }

    protected virtual void BringBack()
    {
        List<Suspect> there = [.. mRacers, .. mWatchers];
        mRacers.Clear();
        mWatchers.Clear();
        foreach (Suspect guest in there.Where(s => !s.HasLeft))
        {
            match.Lead(guest, WayBack(guest));
            guest.NoteBrought();
        }
        Enter(MazeStatus.IN_COOLDOWN, match.Room.Settings.MazeCoolDown / 1000.0, there);
        match.CheckEnd();
    }

    void Enter(MazeStatus status, double seconds, IEnumerable<Suspect>? moved = null)
    {
        Status = status;
        mUntil = seconds > 0 ? match.Now + TimeSpan.FromSeconds(seconds) : DateTimeOffset.MaxValue;
        if (seconds > 0) match.Room.Timers.Start(TimerType.MAZE_TIMER, seconds, match.Now);
        else match.Room.Timers.Stop(TimerType.MAZE_TIMER);
        if (!match.IsRunning) return;
        List<Suspect> changed = [.. (moved ?? mRacers.Concat(mWatchers)).Where(s => !s.HasLeft)];
        match.Room.TellEach(RoomHandleCommands.MAZE_STATE_UPDATE, reader => (null,
            Describe(ClassicRoom.Changed([.. changed.Select(s => Describe(reader, s))]).PutObjects(Game.TIMERS, match.Room.Timers.Describe(match.Now))
                .PutInt(Game.DEVILS_LEFT, match.DevilsAsKnown))));
    }

    public KeyValues Describe(KeyValues game) => game.PutObject(Game.MAZE_STATE, new KeyValues(4).PutByte(MazeState.STATUS, (byte)Status)
        .PutInt(MazeState.MAZE_INDEX, mIndex).PutUtf(MazeState.PLAYER_ID, Named).PutTexts(MazeState.FOR_PLAYERS, [.. mRacers.Select(r => r.Id)]));
}
