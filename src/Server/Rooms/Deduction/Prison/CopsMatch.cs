using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>Jailbreak: the robbers must commit all their crimes before the lockdown. Cops capture them, and other robbers free them again.</summary>
public sealed class CopsMatch : DeductionMatch
{
    /// <summary>Number of cells, from "C1" on. Each has a spawn point of its own, such as "mCaptureRoom1".</summary>
    const int kCells = 10;

    readonly Dictionary<Suspect, PrisonState> mStates = [];
    readonly PrisonMaps mPrisonMaps;
    readonly PrisonBots mBots;
    DateTimeOffset mEnds;

    public CopsMatch(ClassicRoom room) : base(room, room.Numbers<CopsRules>())
    {
        mPrisonMaps = new PrisonMaps(Map);
        Maze = new PrisonMaze(this);
        mBots = new PrisonBots(this);
    }

    public new CopsRules Rules => (CopsRules)base.Rules;
    public override PrisonMaze Maze { get; }
    public IEnumerable<PrisonState> Captured => mStates.Values.Where(state => state.Who.IsPlaying && state.IsCaptured);
    public bool IsAnybodyFree => Pumbles.Any(robber => !Of(robber).IsCaptured);
    public bool IsGateOpen => Tasks.All > 0 && Tasks.Done >= mPrisonMaps.ShareToOpenGate * Tasks.All;

    /// <summary>Always true, since clients open the main gate when the task bar has reached a certain share, even if they don't show the bar.</summary>
    public override bool IsTaskBarLive => true;

    public override bool AreRolesOpen => true;
    protected override string WinStatistic => MatchStats.WON_BY_LOCKING_UP;

    public PrisonState Of(Suspect who) => mStates[who];

    public override MapLayout MapFor(Suspect who) => Maze.Has(who) ? Maze.CurrentMap : mPrisonMaps.For(who.IsDevil, Of(who).IsCaptured, IsGateOpen);

    public override void Begin()
    {
        base.Begin();
        foreach (Suspect suspect in Suspects) mStates[suspect] = new PrisonState(suspect);
    }

    /// <summary>Seconds until the lockdown. There is more time if the host has set more crimes than usual, and less if there are fewer.</summary>
    double TimeForCrimes()
    {
        double steps = Book.StepsFor(Room.Settings);
        double usualSteps = Book.StepsFor(ClassicSettings.For(World, Room.Plan, Room.IsPublic));
        double share = steps > 0 ? steps / usualSteps : 1;
        return Rules.Status["IN_PROGRESS"] * share;
    }

    protected override void Play()
    {
        double length = TimeForCrimes();
        mEnds = Now + TimeSpan.FromSeconds(length);
        foreach (PrisonState state in mStates.Values)
        {
            // For a while after this time, cops hear of no crime.
            state.HeardAt = Now;
            // For a while after this time, bots don't chase robbers who are new to the mode.
            state.FreeSince = Now;
        }
        Room.Timers.Start(TimerType.GAME_END_TIMER, length, Now);
        Maze.StartFirstCooldown();
        mBots.Begin();
        Room.SetStatus(GameStatus.IN_PROGRESS, more: DescribeStart());

        KeyValues DescribeStart()
        {
            IEnumerable<Suspect> present = Suspects.Where(s => !s.HasLeft);
            KeyValues[] positions = [.. present.Select(s => s.Seat.BeginRecord().PutObject(Player.POSITION, s.Seat.Position!.ToSFS()))];
            return Maze.AddStateTo(ClassicRoom.PlayerChanges(positions));
        }
    }

    public override void Step()
    {
        base.Step();
        if (!IsRunning) return;
        foreach (PrisonState state in mStates.Values)
        {
            bool isOver = state.IsInvincible && Now >= state.OutOfReachUntil;
            if (isOver) EndInvincibility(state);
        }
        Maze.Step();
        mBots.Step();
        if (!IsRunning || Now < mEnds) return;
        // Without any crimes, the robbers win if one of them is still free.
        bool haveEscaped = Tasks.All == 0 && IsAnybodyFree;
        End(haveEscaped ? PlayerRole.PUMBLE : PlayerRole.DEVIL);
    }

    void EndInvincibility(PrisonState state)
    {
        // IsInvincible is true as long as this is set.
        state.OutOfReachUntil = default;
        TellChange(state, RoomHandleCommands.PLAYER_INVINCIBILITY_UPDATED);
    }

    protected override bool Receive(Suspect sender, string command, KeyValues data)
    {
        Suspect? other = Find(data.GetText(RequestKeys.PLAYER_ID));
        switch (command)
        {
            case RoomSendCommands.CAPTURE:
                if (other is not null) Capture(sender, other);
                return true;
            case RoomSendCommands.RELEASE:
                if (other is not null) Release(sender, other);
                return true;
            case RoomSendCommands.START_MAZE: Maze.StepOn(sender); return true;
            case RoomSendCommands.LEAVE_MAZE: Maze.StepOff(sender); return true;
            case RoomSendCommands.COMPLETE_MAZE: Maze.Finish(sender); return true;
            // Ignored: nobody is killed here, and the server itself measures the times.
            case RoomSendCommands.KILL or RoomSendCommands.SET_PLAYER_TIMER: return true;
            default: return false;
        }
    }

    /// <param name="reach">Reach in world units, if it differs from a player's. Bots may reach farther, since they don't fit everywhere.</param>
    public bool Capture(Suspect cop, Suspect robber, float? reach = null)
    {
        if (!CanTouch(cop, robber, reach) || !cop.IsDevil || robber.IsDevil) return false;
        if (Of(robber).IsCaptured || Pets.IsShielded(robber)) return false;
        PrisonState caught = Of(robber);
        int cell = ChooseCell();
        caught.Cell = $"C{cell}";
        caught.CapturedAt = Now;
        caught.OutOfReachUntil = Now + TimeSpan.FromSeconds(Rules.Catch.Locked);
        // A cop who is out of reach can't capture anybody either, and so has to pause.
        if (!Pets.IsOnSpree(cop)) Of(cop).OutOfReachUntil = Now + TimeSpan.FromSeconds(Rules.Catch.CopPause);
        cop.Kills++;
        // The robber's tasks are interrupted, except for one that a pet is doing.
        foreach (Chore chore in robber.Chores.Where(c => !Pets.IsBusyWith(robber, c))) chore.Started = null;
        Room.TellEach(RoomHandleCommands.PLAYER_CAPTURED, reader =>
            (new KeyValues(capacity: 2).PutUtf(ResponseKeys.PLAYER_ID, cop.Id).PutUtf(ResponseKeys.VICTIM_ID, robber.Id),
                ClassicRoom.PlayerChanges(Describe(reader, caught), Describe(reader, Of(cop)))));
        Room.Later.After(Rules.Catch.Cloud, () => TakeToCell(robber, cell));
        mBots.SawCapture(cop, robber);
        // Even the last capture is shown to the end before the match is over.
        Room.Later.MoveOnAfter(Rules.Catch.CopPause, CheckEnd);
        return true;
    }

    /// <summary>Number of one of the emptiest cells, chosen at random.</summary>
    int ChooseCell()
    {
        return Enumerable.Range(1, kCells).OrderBy(CountIn).ThenBy(_ => Chance.Next()).First();

        int CountIn(int number) => Captured.Count(inmate => inmate.Cell == $"C{number}");
    }

    /// <summary>Moves a captured robber to their cell. A robber who was caught inside the holding cell stays there.</summary>
    void TakeToCell(Suspect robber, int cell)
    {
        if (!IsRunning || !robber.IsPlaying || Maze.Has(robber)) return;
        bool isStillCaptured = Of(robber).Cell == $"C{cell}";
        if (isStillCaptured && !Map.IsInHoldingCell(robber.Place)) Lead(robber, Map.Spawns[$"mCaptureRoom{cell}"][0]);
    }

    public bool Release(Suspect friend, Suspect robber)
    {
        if (!CanTouch(friend, robber) || friend.IsDevil || Of(friend).IsCaptured) return false;
        // A robber can't be freed before they have arrived in the cell.
        if (!Of(robber).IsCaptured || IsBeingLed(robber)) return false;
        SetFree(robber);
        friend.Freed++;
        // In this message, the "victim" is the player who has freed the robber.
        Room.TellEach(RoomHandleCommands.PLAYER_RELEASED, reader =>
            (new KeyValues(capacity: 2).PutUtf(ResponseKeys.PLAYER_ID, robber.Id).PutUtf(ResponseKeys.VICTIM_ID, friend.Id),
                ClassicRoom.PlayerChanges(Describe(reader, Of(robber)))));
        return true;
    }

    public void SetFree(Suspect robber)
    {
        PrisonState inmate = Of(robber);
        inmate.Cell = "";
        inmate.IsOnDoor = false;
        inmate.FreeSince = Now;
        // Time in a cell doesn't count as idle.
        robber.Seat.LastSign = Now;
        inmate.OutOfReachUntil = Now + TimeSpan.FromSeconds(Rules.Catch.SafeAfterRelease);
        mBots.SawRelease(robber);
    }

    /// <summary>Whether two players are near each other, and both can act and be touched.</summary>
    bool CanTouch(Suspect one, Suspect other, float? reach = null)
    {
        return IsRunning && IsTouchable(one) && IsTouchable(other) && IsAtHand(one, other, reach ?? Rules.Catch.Reach);

        bool IsTouchable(Suspect who) => who.IsPlaying && !Maze.Has(who) && !Of(who).IsInvincible;
    }

    public override void Lead(Suspect who, Vector2 place)
    {
        Put(who, place);
        mBots.WasLed(who);
    }

    /// <summary>True during a maze race, and for a short time after a capture, while the robber is taken to a cell.</summary>
    public override bool IsBeingLed(Suspect who)
    {
        if (base.IsBeingLed(who)) return true;
        PrisonState state = Of(who);
        // Robbers are led for twice as long as the cloud of dust lasts. When the cloud is gone, they are moved to the cell.
        return state.IsCaptured && (Now - state.CapturedAt).TotalSeconds < 2 * Rules.Catch.Cloud;
    }

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } suspect || HasEnded) return false;
        // Vents and hiding places can't be used in this mode.
        if (to.VentId.Length > 0 || to.HiddenAtId.Length > 0) return false;
        PrisonState state = Of(suspect);
        // Captured players can't move as long as a cloud of dust hides them.
        if (state.IsCaptured && (Now - state.CapturedAt).TotalSeconds < Rules.Catch.Cloud) return false;
        return mPrisonMaps.On(MapFor(suspect)).WalkTowards(sender, to, SpeedOf(suspect));
    }

    /// <summary>Captured robbers can't commit crimes, even where the place of a crime is within reach of their cell.</summary>
    public override bool MayWork(Suspect who) => !Of(who).IsCaptured;

    /// <summary>Cops nearby hear of a crime while it is being committed, so that they can come in time. Pets make no noise.</summary>
    public override void OnTaskBegun(Suspect worker, Chore begun) => Room.Later.After(Rules.Catch.AlarmAfter, () =>
    {
        if (!IsRunning || begun.Started is null || begun.IsDone || Pets.IsBusyWith(worker, begun)) return;
        foreach (Suspect cop in Devils.Where(cop => Hears(cop, worker.Place)))
        {
            Of(cop).HeardAt = Now;
            Tasks.ReportToHunters(cop, begun);
            mBots.HeardCrime(cop, worker);
        }
    });

    /// <summary>
    /// Whether a cop hears of a crime. After hearing of one, a cop hears of no other for a while. Then the distance at which the cop can hear one grows
    /// with time.
    /// </summary>
    bool Hears(Suspect cop, Vector2 crime)
    {
        // Time since the last alarm, as a multiple of the pause that follows an alarm.
        double pausesSinceAlarm = (Now - Of(cop).HeardAt).TotalSeconds / Rules.Catch.AlarmRests;
        if (pausesSinceAlarm < 1) return false;
        return Vector2.Distance(cop.Place, crime) <= Rules.Catch.AlarmReach * pausesSinceAlarm;
    }

    /// <summary>Captured robbers don't count as idle, since there is little that they can do.</summary>
    public override bool MustAct(ClassicSeat seat) => base.MustAct(seat) && Find(seat) is { } suspect && !Of(suspect).IsCaptured;

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is { } suspect && mStates.ContainsKey(suspect)) Maze.StepOff(suspect);
        base.Left(seat);
    }

    public KeyValues Describe(ClassicSeat reader, PrisonState state)
    {
        KeyValues player = state.Who.Seat.BeginRecord().PutBool(Player.IS_CAPTURED, state.IsCaptured).PutUtf(Player.CAPTURED_CELL, state.Cell)
            .PutBool(Player.IS_INVINCIBLE, state.IsInvincible).PutBool(Player.IN_MAZE_ACTIVATION, state.IsOnDoor);
        return state.Who.Seat.Position is null ? player : player.PutObject(Player.POSITION, PlaceFor(reader, state.Who.Seat).ToSFS());
    }

    /// <summary>
    /// Whether an arrow leads the reader to another player. If the room's task bar setting is ALWAYS, robbers who have committed all their crimes are led to
    /// the only robber who hasn't.
    /// </summary>
    public override bool LeadsTo(Suspect reader, Suspect who)
    {
        if (reader.IsDevil || who.IsDevil || Room.Settings.TaskBarUpdate != TaskbarUpdate.ALWAYS) return false;
        if (!reader.HasDoneAllTasks || who.HasDoneAllTasks) return false;
        return Pumbles.All(robber => robber == who || robber.HasDoneAllTasks);
    }

    public void TellChange(PrisonState state, string command) =>
        Room.TellEach(command, reader => (ClassicRoom.AboutPlayer(state.Who.Seat), ClassicRoom.PlayerChanges(Describe(reader, state))));

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        base.Describe(reader, game);
        Maze.AddStateTo(game);
    }

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        base.Describe(reader, seat, player);
        if (Find(seat) is not { } suspect || !mStates.TryGetValue(suspect, out PrisonState? state)) return;
        player.PutBool(Player.IS_CAPTURED, state.IsCaptured).PutUtf(Player.CAPTURED_CELL, state.Cell)
            .PutBool(Player.IS_INVINCIBLE, state.IsInvincible).PutBool(Player.IN_MAZE_ACTIVATION, state.IsOnDoor);
    }

    /// <summary>Ends the match if it is decided. The cops don't win while a captured robber may still escape through the maze.</summary>
    public override void CheckEnd()
    {
        if (!IsRunning) return;
        // When a robber leaves, their unfinished crimes no longer count, so all others may be done. Captured robbers must not win by that, so this is
        // checked first.
        if (!IsAnybodyFree && !Maze.MayFree) End(PlayerRole.DEVIL);
        else if (!Devils.Any() || (Tasks.All > 0 && Tasks.Done == Tasks.All)) End(PlayerRole.PUMBLE);
    }

    public override Vector2 StartOf(Suspect suspect) => Spot(suspect.IsDevil ? "listCopsSpawn" : "listRobbersSpawn", suspect);

    protected override bool IsLost(Suspect who) => base.IsLost(who) || Of(who).IsCaptured;

    protected override Dictionary<string, int> StatisticsOf(Suspect suspect)
    {
        Dictionary<string, int> statistics = base.StatisticsOf(suspect);
        statistics[MatchStats.FREED] = suspect.Freed;
        return statistics;
    }
}
