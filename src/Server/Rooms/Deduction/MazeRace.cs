using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>Base class for the maze of a hidden-role map, which runs one race after the other.</summary>
public abstract class MazeRace(DeductionMatch match, MazeRules rules)
{
    /// <summary>Distance from the finish at which a player still counts as having reached it, since the server knows positions with a delay.</summary>
    const float kFinishTolerance = 1.5f;

    readonly List<Suspect> mRacers = [], mOnlookers = [];
    DateTimeOffset mStatusEnds = DateTimeOffset.MaxValue;
    int mMazeIndex;

    public MazeRules Rules => rules;
    public MazeStatus Status { get; private set; } = MazeStatus.DISABLED;

    /// <summary>Id of the player whom the latest race has eliminated or freed; empty if there is none.</summary>
    public string DecidedFor { get; protected set; } = "";

    /// <summary>True from the announcement of a race until the players are brought back.</summary>
    public bool IsRunning => Status is MazeStatus.STARTING or MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION;

    /// <summary>The maze of the current race; null if nobody is in a maze.</summary>
    public MapMaze? Layout => mRacers.Count > 0 ? match.Map.Mazes[mMazeIndex] : null;

    /// <summary>True during a race, after the gate has opened. It opens when only the time for the race itself is left.</summary>
    public bool HasStarted => Status == MazeStatus.IN_MAZE && (mStatusEnds - match.Now).TotalSeconds < rules.Race;

    /// <summary>The maze with its obstacles, which include the gate until the race starts. Used only while somebody is in the maze.</summary>
    public MapLayout CurrentMap
    {
        get
        {
            MapMaze maze = Layout!;
            if (HasStarted || maze.Gate?.Solid is not { } gate) return maze;
            return maze.GetVariant("shut", () => maze.With(new MapSolids { High = maze.Solids.High, Low = [.. maze.Solids.Low, new MapShape(gate)] }));
        }
    }

    protected IReadOnlyList<Suspect> Racers => mRacers;

    /// <summary>Players who will take part in the next race.</summary>
    protected abstract IEnumerable<Suspect> Entrants { get; }

    /// <summary>Ghosts who fly along to watch the race.</summary>
    protected virtual IEnumerable<Suspect> Onlookers => [];

    public bool Has(Suspect who) => mRacers.Contains(who);

    public bool IsWatchedBy(Suspect who) => mOnlookers.Contains(who);

    /// <summary>Starts the time until the first race can begin. Does nothing if the room has switched mazes off.</summary>
    public void StartFirstCooldown()
    {
        if (match.Room.Settings.MazeEnabled) Enter(MazeStatus.IN_COOLDOWN, rules.First);
    }

    public virtual void Step()
    {
        if (match.Now < mStatusEnds) return;
        switch (Status)
        {
            case MazeStatus.IN_COOLDOWN: Enter(MazeStatus.AVAILABLE, seconds: 0); break;
            case MazeStatus.STARTING: Race(); break;
            case MazeStatus.IN_MAZE: RunOut(); break;
            case MazeStatus.IN_MAZE_EJECTION: BringBack(); break;
        }
    }

    /// <summary>Called when a player reports that they have reached the finish.</summary>
    public abstract void Finish(Suspect who);

    /// <summary>Called when the time is up and the race is still undecided.</summary>
    protected abstract void RunOut();

    /// <summary>Called for each racer and onlooker after the race, right before they are brought back.</summary>
    protected virtual void EndRaceFor(Suspect racer) { }

    /// <summary>The position to which a racer or onlooker is brought after the race.</summary>
    protected abstract Vector2 PlaceAfterRace(Suspect racer);

    protected abstract KeyValues Describe(ClassicSeat reader, Suspect racer);

    protected bool IsAtFinish(Suspect who) => HasStarted && Has(who) && who.IsPlaying && Layout!.Finish.Grown(kFinishTolerance).Contains(who.Place);

    protected void Announce() => Enter(MazeStatus.STARTING, rules.Countdown);

    /// <summary>Ends the race, and shows the result before the players are brought back.</summary>
    /// <param name="decidedFor">Id of the player whom the race has eliminated or freed; empty if there is none.</param>
    protected void End(string decidedFor)
    {
        DecidedFor = decidedFor;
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
        DecidedFor = "";
        mMazeIndex = match.Chance.Next(match.Map.Mazes.Length);
        Vector2[] starts = match.Map.Mazes[mMazeIndex].Starts;
        mOnlookers.AddRange(Onlookers);
        foreach (Suspect runner in mRacers.Concat(mOnlookers)) match.Lead(runner, starts[runner.Seat.Spawn % starts.Length]);
        // The gate opens when only the time for the race itself is left.
        Enter(MazeStatus.IN_MAZE, rules.Race + rules.Gates);
    }

    protected virtual void BringBack()
    {
        List<Suspect> everybody = [.. mRacers, .. mOnlookers];
        mRacers.Clear();
        mOnlookers.Clear();
        foreach (Suspect player in everybody.Where(s => !s.HasLeft))
        {
            EndRaceFor(player);
            match.Lead(player, PlaceAfterRace(player));
            // Tells the bots that the player hasn't walked here.
            player.NoteBrought();
        }
        Enter(MazeStatus.IN_COOLDOWN, match.Room.Settings.MazeCoolDown / 1000.0, everybody);
        match.CheckEnd();
    }

    /// <summary>Changes the status, and tells everybody.</summary>
    /// <param name="seconds">Seconds until the next status; 0 if there is no time limit.</param>
    /// <param name="moved">Players who were moved and whose position is sent; null for all in the maze.</param>
    void Enter(MazeStatus status, double seconds, IEnumerable<Suspect>? moved = null)
    {
        Status = status;
        mStatusEnds = seconds > 0 ? match.Now + TimeSpan.FromSeconds(seconds) : DateTimeOffset.MaxValue;
        if (seconds > 0) match.Room.Timers.Start(TimerType.MAZE_TIMER, seconds, match.Now);
        else match.Room.Timers.Stop(TimerType.MAZE_TIMER);
        // The first status comes before the match is running. Clients get it with the status of the match.
        if (!match.IsRunning) return;
        List<Suspect> changed = [.. (moved ?? mRacers.Concat(mOnlookers)).Where(s => !s.HasLeft)];
        match.Room.TellEach(RoomHandleCommands.MAZE_STATE_UPDATE, reader => (About: null, Game: GameFor(reader)));

        KeyValues GameFor(ClassicSeat reader)
        {
            KeyValues game = ClassicRoom.PlayerChanges([.. changed.Select(s => Describe(reader, s))]);
            game.PutObjects(Game.TIMERS, match.Room.Timers.Describe(match.Now)).PutInt(Game.DEVILS_LEFT, match.DevilsAsKnown);
            AddStateTo(game);
            return game;
        }
    }

    /// <summary>Adds the state of the maze to a record of changes to the room, and returns the same record.</summary>
    public KeyValues AddStateTo(KeyValues game)
    {
        KeyValues state = new KeyValues(capacity: 4)
            .PutByte(MazeState.STATUS, (byte)Status)
            .PutInt(MazeState.MAZE_INDEX, mMazeIndex)
            .PutUtf(MazeState.PLAYER_ID, DecidedFor)
            .PutTexts(MazeState.FOR_PLAYERS, [.. mRacers.Select(r => r.Id)]);
        return game.PutObject(Game.MAZE_STATE, state);
    }
}
