using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The way out under the holding cell: whoever was caught may race through it, and the first one is free.</summary>
public sealed class PrisonMaze(CopsMatch match)
{
    /// <summary>Beyond the line, for who is a little late in telling.</summary>
    const float kPastFinish = 1.5f;

    readonly List<Suspect> mRacers = [];
    MazeStatus mStatus = MazeStatus.DISABLED;
    DateTimeOffset mUntil = DateTimeOffset.MaxValue;
    int mIndex;

    CopsRules.MazeRules Rules => match.Rules.Maze;

    public MazeStatus Status => mStatus;

    /// <summary>Who was first in the last race, if anybody.</summary>
    public string Winner { get; private set; } = "";

    /// <summary>People run, or are about to be told who was first.</summary>
    public bool IsRunning => mStatus is MazeStatus.STARTING or MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION;
    public MapMaze? Layout => mRacers.Count > 0 ? match.Map.Mazes[mIndex] : null;

    /// <summary>The gate is up and he runs.</summary>
    public bool HasStarted => mStatus == MazeStatus.IN_MAZE && (mUntil - match.Now).TotalSeconds < Rules.Race;

    public bool Has(Suspect who) => mRacers.Contains(who);

    public void Begin()
    {
        if (match.Room.Settings.MazeEnabled) Enter(MazeStatus.IN_COOLDOWN, Rules.First);
    }

    public void Step()
    {
        if (mStatus == MazeStatus.AVAILABLE && OnDoor.Count() >= match.Room.Settings.MinPlayersForMaze) Enter(MazeStatus.STARTING, Rules.Countdown);
        if (match.Now < mUntil) return;
        switch (mStatus)
        {
            case MazeStatus.IN_COOLDOWN: Enter(MazeStatus.AVAILABLE, 0); break;
            case MazeStatus.STARTING: Race(); break;
            case MazeStatus.IN_MAZE: Enter(MazeStatus.IN_MAZE_EJECTION, Rules.Ejection); break;
            case MazeStatus.IN_MAZE_EJECTION: BringBack(); break;
        }
    }

    IEnumerable<Inmate> OnDoor => match.Captured.Where(inmate => inmate.IsOnDoor);

    public void StepOn(Suspect who)
    {
        if (mStatus != MazeStatus.AVAILABLE || !who.IsPlaying || !match.Of(who).IsCaptured || match.Of(who).IsOnDoor) return;
        if (match.Map.MazeDoor?.Box.Grown(match.Rules.Reach.Delay).Contains(who.Place) != true) return;
        match.Of(who).IsOnDoor = true;
        match.TellChange(match.Of(who), RoomHandleCommands.PLAYER_INMAZEACTIVATION_UPDATED);
    }

    public void StepOff(Suspect who)
    {
        if (mStatus != MazeStatus.AVAILABLE || !match.Of(who).IsOnDoor) return;
        match.Of(who).IsOnDoor = false;
        match.TellChange(match.Of(who), RoomHandleCommands.PLAYER_INMAZEACTIVATION_UPDATED);
    }

    public void Finish(Suspect who)
    {
        if (!HasStarted || !Has(who) || !who.IsPlaying || !match.Map.Mazes[mIndex].Finish.Grown(kPastFinish).Contains(who.Place)) return;
        Winner = who.Id;
        Enter(MazeStatus.IN_MAZE_EJECTION, Rules.Ejection);
    }

    void Race()
    {
        mRacers.AddRange(OnDoor.Select(inmate => inmate.Who));
        if (mRacers.Count == 0)
        {
            Enter(MazeStatus.IN_COOLDOWN, Rules.First);
            return;
        }
        Winner = "";
        mIndex = match.Chance.Next(match.Map.Mazes.Length);
        Vector2[] starts = match.Map.Mazes[mIndex].Starts;
        foreach (Suspect racer in mRacers) match.Lead(racer, starts[racer.Seat.Spawn % starts.Length]);
        Enter(MazeStatus.IN_MAZE, Rules.Race + Rules.Gates);
    }

    /// <summary>The first one comes out somewhere in the open, the others wake up in their cells.</summary>
    void BringBack()
    {
        List<Suspect> racers = [.. mRacers];
        mRacers.Clear();
        foreach (Suspect racer in racers.Where(r => r.IsPlaying))
        {
            Inmate inmate = match.Of(racer);
            inmate.IsOnDoor = false;
            string place = $"mCaptureRoom{inmate.Cell[1..]}";
            if (racer.Id == Winner)
            {
                match.SetFree(racer);
                place = $"mReleaseRoom{match.Chance.Next(1, 4)}";
            }
            match.Lead(racer, match.Map.Spawns[place][0]);
        }
        Enter(MazeStatus.IN_COOLDOWN, match.Room.Settings.MazeCoolDown / 1000.0, racers);
        match.CheckEnd();
    }

    void Enter(MazeStatus status, double seconds, IReadOnlyList<Suspect>? moved = null)
    {
        mStatus = status;
        mUntil = seconds > 0 ? match.Now + TimeSpan.FromSeconds(seconds) : DateTimeOffset.MaxValue;
        if (seconds > 0) match.Room.Timers.Start(TimerType.MAZE_TIMER, seconds, match.Now);
        else match.Room.Timers.Stop(TimerType.MAZE_TIMER);
        if (!match.IsRunning) return;
        KeyValues game = Changed(moved ?? mRacers).PutObjects(Game.TIMERS, match.Room.Timers.Describe(match.Now));
        match.Room.Tell(RoomHandleCommands.MAZE_STATE_UPDATE, null, Describe(game));
    }

    KeyValues Changed(IReadOnlyList<Suspect> who) => ClassicRoom.Changed([.. who.Where(s => s.IsPlaying).Select(s => match.Describe(match.Of(s)))]);

    public KeyValues Describe(KeyValues game) => game.PutObject(Game.MAZE_STATE, new KeyValues(4).PutByte(MazeState.STATUS, (byte)mStatus)
        .PutInt(MazeState.MAZE_INDEX, mIndex).PutUtf(MazeState.PLAYER_ID, Winner).PutTexts(MazeState.FOR_PLAYERS, [.. mRacers.Select(r => r.Id)]));
}
