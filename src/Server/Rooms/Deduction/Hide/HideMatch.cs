using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Hide;

/// <summary>Hide-and-seek: the devils count, then look for the others, who win by holding out until the time is up or by doing all tasks.</summary>
public sealed class HideMatch : DeductionMatch
{
    /// <summary>
    /// Seconds for which steps are still accepted from a seeker who must stand still. Some steps were already on their way, and the client starts the
    /// leap at a victim only when it learns of the catch.
    /// </summary>
    const double kHaltTolerance = 0.8;

    internal readonly HideBots mBots;
    DateTimeOffset mSeekingBegins, mEnds;

    /// <summary>Planned length of the match in seconds, with the time for counting.</summary>
    double mLength;

    public HideMatch(ClassicRoom room) : base(room, room.Numbers<HideRules>(), map => map.ForHiding())
    {
        Places = new HidingPlaces(this);
        mBots = new HideBots(this);
    }

    public new HideRules Rules => (HideRules)base.Rules;
    public HidingPlaces Places { get; }

    public override bool AreRolesOpen => true;

    /// <summary>Players can't work while they are in a hiding place.</summary>
    public override bool MayWork(Suspect who) => Places.Of(who) is null;

    protected override string WinStatistic => MatchStats.WON_BY_FINDING;

    /// <summary>How close the pumbles were to winning, by their tasks or by the time for which they held out, whichever is more.</summary>
    protected override double PumbleProgress => Math.Max(base.PumbleProgress, 1 - (mEnds - Now).TotalSeconds / mLength);

    /// <summary>Seconds since the seekers have counted to the end; negative while they are counting.</summary>
    public double SecondsSought => (Now - mSeekingBegins).TotalSeconds;

    protected override void Play()
    {
        double countingTime = Room.Settings.KillCoolDown / 1000.0;
        mSeekingBegins = Now + TimeSpan.FromSeconds(countingTime);
        double timeForEach = Rules.SecondsForEach + Rules.MoreForEach.GetValueOrDefault(Map.Name);
        mLength = countingTime + timeForEach * Pumbles.Count() / Math.Max(1, Devils.Count());
        mEnds = Now + TimeSpan.FromSeconds(mLength);
        Room.Timers.Start(TimerType.GAME_END_TIMER, mLength, Now);
        foreach (Suspect devil in Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, countingTime, Now);
        mBots.Begin();
        KeyValues[] players = [.. Suspects.Where(s => !s.HasLeft).Select(DescribeStart)];
        Room.SetStatus(GameStatus.IN_PROGRESS, more: ClassicRoom.PlayerChanges(players));

        KeyValues DescribeStart(Suspect s) =>
            s.Seat.BeginRecord().PutObject(Player.POSITION, s.Seat.Position!.ToSFS()).PutObjects(Player.TIMERS, s.Timers.Describe(Now));
    }

    public override void Step()
    {
        base.Step();
        if (!IsRunning) return;
        Places.Step();
        mBots.Step();
        // The last hider may have been caught a moment ago, and CheckEnd follows only after a pause.
        if (IsRunning && Now >= mEnds) End(Pumbles.Any() ? PlayerRole.PUMBLE : PlayerRole.DEVIL);
    }

    protected override bool Receive(Suspect sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.KILL:
                if (Find(data.GetText(RequestKeys.PLAYER_ID)) is { } victim) Catch(sender, victim);
                return true;
            case RoomSendCommands.RELAY_ANIMATION:
                AnimationData animation = new AnimationData().WithSFS(data);
                // The room itself relays emotes, as in all modes.
                if (animation.Type == AnimationType.EMOTE) return false;
                Places.Receive(sender, animation);
                return true;
            // Ignored, since the server decides how long a seeker rests.
            case RoomSendCommands.SET_PLAYER_TIMER: return true;
            default: return false;
        }
    }

    /// <summary>Catches a hider in the open, or in the hiding place that the seeker is searching. Returns false if the hider can't be caught.</summary>
    public bool Catch(Suspect seeker, Suspect hider)
    {
        if (!CanCatch(seeker, hider)) return false;
        HidingPlace? hiddenIn = Places.Of(hider);
        bool isCaught = hiddenIn is null ? IsAtHand(seeker, hider, Rules.Reach.Kill) : Places.IsSearching(seeker, hiddenIn);
        if (!isCaught) return false;
        Eliminate(hider, DeadReason.KILLED);
        Places.Free(hider);
        seeker.Kills++;
        if (!Pets.IsOnSpree(seeker)) RestAfterKill(seeker);
        // The seeker leaps at the hider, faster than anybody can walk, so the check of the walking speed starts anew.
        seeker.Seat.Walker.Restart();
        TellCatch(seeker, hider);
        mBots.SawCatch(seeker, hider);
        // The ghost of a player who was caught inside appears in front of the hiding place. A bot's ghost sets out from inside.
        if (hiddenIn is not null && !hider.IsBot) PutBefore(hiddenIn, hider);
        // Even the last catch is shown to the end before the match is over.
        Room.Later.MoveOnAfter(Rules.AfterKillFrozen, CheckEnd);
        return true;
    }

    void TellCatch(Suspect seeker, Suspect hider)
    {
        KeyValues about = new KeyValues(capacity: 4).PutUtf(ResponseKeys.PLAYER_ID, seeker.Id).PutUtf(ResponseKeys.VICTIM_ID, hider.Id)
            .PutLong(ResponseKeys.TIME_OUT, (long)(Rules.AfterKillFrozen * 1000)).PutByte(ResponseKeys.KILL_REASON, (byte)KillReason.BYDEVIL);
        KeyValues caught = hider.Seat.BeginRecord().PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)hider.DeadReason)
            .PutObject(Player.DEAD_AT, hider.Body!.ToSFS());
        KeyValues catcher = seeker.Seat.BeginRecord().PutObjects(Player.TIMERS, seeker.Timers.Describe(Now));
        Room.Tell(RoomHandleCommands.PLAYER_KILLED, about, ClassicRoom.PlayerChanges(caught, catcher));
    }

    bool CanCatch(Suspect seeker, Suspect hider) => IsRunning && seeker is { IsDevil: true, IsPlaying: true } && hider is { IsDevil: false, IsPlaying: true }
        && !Pets.IsShielded(hider) && !Rests(seeker);

    public override void RestAfterKill(Suspect killer) => killer.Timers.Start(TimerType.KILL_COOLDOWN, Rules.AfterKillFrozen, Now);

    /// <summary>Whether a seeker has to stand still: while counting, and for a moment after a catch.</summary>
    public bool Rests(Suspect seeker) => seeker.Timers.Left(TimerType.KILL_COOLDOWN, Now) > 0;

    /// <summary>Called when somebody has hidden for too long, and comes out noisily. A bot that seeks may hear it.</summary>
    public void HeardAt(Vector2 noise) => mBots.Hear(noise);

    public void PutBefore(HidingPlace place, Suspect who) => Put(who, place.Exit);

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } suspect || HasEnded) return false;
        // Vents can't be used in this mode.
        if (to.VentId.Length > 0) return false;
        if (Places.Of(suspect) is { } place)
        {
            bool isInside = Vector2.Distance(WalkCheck.PlaceOf(to), WalkCheck.PlaceOf(place.Inside)) < 1;
            return isInside && to.HiddenAtId == place.Name;
        }
        if (to.HiddenAtId.Length > 0) return false;
        double restedFor = suspect.Timers.Elapsed(TimerType.KILL_COOLDOWN, Now);
        bool hasToStand = suspect.IsDevil && suspect.IsPlaying && Rests(suspect) && restedFor > kHaltTolerance;
        return !hasToStand && base.ReceiveMove(sender, to);
    }

    public override Position PlaceAsKnown(ClassicSeat reader, ClassicSeat seat) =>
        Find(seat) is { } suspect ? Places.PlaceFor(reader, suspect) : seat.Position!;

    /// <summary>All clients show how long each devil still has to rest.</summary>
    public override bool ShowsTimers(ClassicSeat seat) => Find(seat) is { IsDevil: true };

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is { } suspect) Places.Free(suspect);
        base.Left(seat);
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        base.Describe(reader, game);
        game.PutObject(Game.MAZE_STATE, new KeyValues(capacity: 1).PutByte(MazeState.STATUS, (byte)MazeStatus.DISABLED));
    }

    /// <summary>Each finished task brings the end of the match nearer. A living hider's counts more than a ghost's, but the seekers may hear of it.</summary>
    public override void OnTaskDone(Suspect worker, Chore done)
    {
        mEnds -= TimeSpan.FromSeconds(worker.IsGhost ? Rules.GhostShortens : Rules.TaskShortens);
        Room.StartTimer(TimerType.GAME_END_TIMER, Math.Max(0, (mEnds - Now).TotalSeconds));
        if (worker.IsGhost) return;
        bool isHeard = Tasks.ReportToHunters(done, Rules.NoiseRests);
        if (isHeard) mBots.HearWork(worker.Place);
    }

    public override void CheckEnd()
    {
        if (!IsRunning) return;
        if (!Pumbles.Any()) End(PlayerRole.DEVIL);
        else if (!Devils.Any() || (Tasks.All > 0 && Tasks.Done == Tasks.All)) End(PlayerRole.PUMBLE);
    }

    public override Vector2 StartOf(Suspect suspect)
    {
        if (!suspect.IsDevil) return base.StartOf(suspect);
        var seekers = Suspects.Where(other => other.IsDevil);
        int index = seekers.Count(other => other.Seat.Spawn < suspect.Seat.Spawn);
        return Map.SeekerSpot(index, seekers.Count());
    }
}
