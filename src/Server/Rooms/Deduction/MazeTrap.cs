using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The maze of a mystery match. A devil can send all living players into it, devils included, and the one who comes last is eliminated.</summary>
public sealed class MazeTrap(MysteryMatch match) : MazeRace(match, match.Rules.Maze)
{
    readonly MysteryMatch mMatch = match;

    /// <summary>Time at which each racer has reached the finish.</summary>
    readonly Dictionary<Suspect, DateTimeOffset> mArrived = [];
    readonly List<Vector2> mWay = [];

    WalkCheck? mFooting;
    MapLayout? mFootingMap;

    public bool MayBegin => Status == MazeStatus.AVAILABLE && mMatch.IsOpen && mMatch.Sabotages.Active is null;

    protected override IEnumerable<Suspect> Entrants => mMatch.Living;

    /// <summary>Ghosts of players watch the race, since nothing happens elsewhere meanwhile. Ghosts of bots don't.</summary>
    protected override IEnumerable<Suspect> Onlookers => mMatch.Suspects.Where(s => s is { IsGhost: true, IsBot: false });

    IEnumerable<Suspect> StillRunning => Racers.Where(racer => racer.IsPlaying && !mArrived.ContainsKey(racer));

    public void Begin(Suspect sender)
    {
        if (sender is { IsDevil: true, HasLeft: false } && MayBegin) Announce();
    }

    protected override void Race()
    {
        mArrived.Clear();
        // The race takes all devils out of the vents. Their countdowns to the next kill start again when they are back.
        mMatch.Vents.Clear();
        foreach (Suspect devil in mMatch.Devils) devil.Timers.Stop(TimerType.KILL_COOLDOWN);
        base.Race();
    }

    /// <inheritdoc cref="ClassicMatch.ReceiveMove"/>
    public bool ReceiveMove(Suspect who, Protocol.Rooms.Classic.Position to)
    {
        if (mArrived.ContainsKey(who) || Status != MazeStatus.IN_MAZE) return false;
        if (mFootingMap != CurrentMap)
        {
            mFootingMap = CurrentMap;
            mFooting = new WalkCheck(mFootingMap);
        }
        return mFooting!.WalkTowards(who.Seat, to, mMatch.SpeedOf(who), passesWalls: who.IsGhost);
    }

    public override void Finish(Suspect who)
    {
        if (!IsAtFinish(who)) return;
        bool isNew = mArrived.TryAdd(who, mMatch.Now);
        if (!isNew) return;
        Vector2[] waitingPlaces = Layout!.Ends;
        mMatch.Put(who, waitingPlaces[who.Seat.Spawn % waitingPlaces.Length]);
        mMatch.Room.TellEach(RoomHandleCommands.PLAYER_MAZE_COMPLETED_EVENT,
            reader => (ClassicRoom.AboutPlayer(who.Seat), ClassicRoom.PlayerChanges(Describe(reader, who))));
        if (StillRunning.Count() == 1) ThrowOut(StillRunning.First());
        else EndWhenNobodyRuns();
    }

    /// <summary>Ends the race if nobody is running any more. When players leave and one is left running, that one may still reach the finish.</summary>
    public void EndWhenNobodyRuns()
    {
        if (Status == MazeStatus.IN_MAZE && !StillRunning.Any()) End(decidedFor: "");
    }

    /// <summary>Eliminates the racer who has the longest way left to the finish.</summary>
    protected override void RunOut() => ThrowOut(StillRunning.MaxBy(WayLeft)!);

    float WayLeft(Suspect racer)
    {
        Layout!.Walk.Find(racer.Place, Layout.Finish.Middle, mWay);
        return mWay.Zip(mWay.Skip(1), Vector2.Distance).Sum();
    }

    void ThrowOut(Suspect last)
    {
        mMatch.Eject(last);
        End(last.Id);
    }

    protected override void BringBack()
    {
        // Comes first, since the base class then sends the room's countdowns to all players.
        mMatch.StartCooldowns();
        base.BringBack();
        foreach (Suspect devil in mMatch.Devils) mMatch.Room.TellTimers(devil.Seat);
    }

    protected override Vector2 PlaceAfterRace(Suspect racer) => mMatch.StartOf(racer);

    protected override KeyValues Describe(ClassicSeat reader, Suspect racer)
    {
        KeyValues player = racer.Seat.BeginRecord()
            .PutObject(Player.POSITION, racer.Seat.Position!.ToSFS()).PutLong(Player.MAZE_FINISHED_AT, FinishedAt(racer));
        if (racer.IsPlaying) return player;
        return player.PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)racer.DeadReason)
            .PutByte(Player.ROLE, (byte)mMatch.RoleFor(reader, racer));
    }

    /// <summary>When the player has reached the finish in the current race, in Unix milliseconds; 0 if they haven't.</summary>
    public long FinishedAt(Suspect racer)
    {
        // Between two races nobody is a racer, but mArrived still holds the times of the last one.
        if (!Has(racer)) return 0;
        return mArrived.TryGetValue(racer, out DateTimeOffset at) ? at.ToUnixTimeMilliseconds() : 0;
    }
}
