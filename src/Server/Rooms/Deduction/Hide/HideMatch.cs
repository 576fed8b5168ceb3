using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Hide;

/// <summary>Hide-and-seek: the devils count, then look for everybody until the time is up or all tasks are done.</summary>
public sealed class HideMatch : DeductionMatch
{
    /// <summary>Steps that were under way when he had to stand still; his leap at a victim begins only when he hears of it.</summary>
    const double kHalts = 0.8;

    internal readonly Seekers mBots;
    DateTimeOffset mSeeksFrom, mEnds;
    double mLength = 1;

    public HideMatch(ClassicRoom room) : base(room, room.Numbers<HideRules>(), map => map.ForHiding())
    {
        Places = new HidingPlaces(this);
        mBots = new Seekers(this);
    }

    public new HideRules Rules => (HideRules)base.Rules;
    public HidingPlaces Places { get; }

    public override bool AreRolesOpen => true;

    /// <summary>From inside his hiding place nobody reaches anything.</summary>
    public override bool MayWork(Suspect who) => Places.Of(who) is null;

    protected override string WinStatistic => MatchStats.WON_BY_FINDING;

    /// <summary>Found in the last seconds, they had almost got away.</summary>
    protected override double PumblesCame => Math.Max(base.PumblesCame, 1 - (mEnds - Now).TotalSeconds / mLength);

    /// <summary>Since the seekers have counted to the end.</summary>
    public double SoughtFor => (Now - mSeeksFrom).TotalSeconds;

    protected override void Play()
    {
        double counts = Room.Settings.KillCoolDown / 1000.0;
        mSeeksFrom = Now + TimeSpan.FromSeconds(counts);
        double forEach = Rules.SecondsForEach + Rules.MoreForEach.GetValueOrDefault(Map.Name);
        mLength = counts + forEach * Pumbles.Count() / Math.Max(1, Devils.Count());
        mEnds = Now + TimeSpan.FromSeconds(mLength);
        Room.Timers.Start(TimerType.GAME_END_TIMER, mLength, Now);
        foreach (Suspect devil in Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, counts, Now);
        mBots.Begin();
        Room.SetStatus(GameStatus.IN_PROGRESS, null, 0, _ => ClassicRoom.Changed([.. Suspects.Where(s => !s.HasLeft).Select(
            s => s.Seat.Names().PutObject(Player.POSITION, s.Seat.Position!.ToSFS()).PutObjects(Player.TIMERS, s.Timers.Describe(Now)))]));
    }

    public override void Step()
    {
        base.Step();
        if (!IsRunning) return;
        Places.Step();
        mBots.Step();
        // The last one may have been found a moment ago.
        if (IsRunning && Now >= mEnds) End(Pumbles.Any() ? PlayerRole.PUMBLE : PlayerRole.DEVIL);
    }

    protected override bool Receive(Suspect sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.KILL:
                if (Find(data.GetText(RequestKeys.PLAYER_ID)) is { } victim) Catch(sender, victim);
                return true;
            case RoomSendCommands.RELAY_ANIMATION when new AnimationData().WithSFS(data) is { Type: not AnimationType.EMOTE } wish:
                Places.Receive(sender, wish);
                return true;
            // The time for which a seeker rests is the room's affair.
            case RoomSendCommands.SET_PLAYER_TIMER: return true;
            default: return false;
        }
    }

    /// <summary>In the open, or where he has just looked.</summary>
    public bool Catch(Suspect seeker, Suspect hider)
    {
        if (!IsRunning || !seeker.IsDevil || !seeker.IsPlaying || hider.IsDevil || !hider.IsPlaying || Pets.IsShielded(hider) || Rests(seeker)) return false;
        bool isCaught = Places.Of(hider) is { } place ? Places.HasFound(seeker, place) : IsAtHand(seeker, hider, Rules.Reach.Kill);
        if (!isCaught) return false;
        PutOut(hider, DeadReason.KILLED);
        Places.Free(hider);
        seeker.Kills++;
        if (!Pets.IsOnSpree(seeker)) RestAfterKill(seeker);
        seeker.Seat.Walker.WasPut();
        Room.Tell(RoomHandleCommands.PLAYER_KILLED,
            new KeyValues(4).PutUtf(ResponseKeys.PLAYER_ID, seeker.Id).PutUtf(ResponseKeys.VICTIM_ID, hider.Id)
                .PutLong(ResponseKeys.TIME_OUT, (long)(Rules.AfterKillFrozen * 1000)).PutByte(ResponseKeys.KILL_REASON, (byte)KillReason.BYDEVIL),
            ClassicRoom.Changed(
                hider.Seat.Names().PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)hider.DeadReason)
                    .PutObject(Player.DEAD_AT, hider.Body!.ToSFS()),
                seeker.Seat.Names().PutObjects(Player.TIMERS, seeker.Timers.Describe(Now))));
        mBots.SawCatch(seeker, hider);
        // Who sat in a cupboard floats out of it.
        if (hider.Seat.Position is { HiddenAtId.Length: > 0 } && Places.All.First(p => p.Name == hider.Body!.HiddenAtId) is { } found) PutBefore(found, hider);
        // The last one, too, sees first who has caught him.
        Room.Later.MoveOnAfter(Rules.AfterKillFrozen, CheckEnd);
        return true;
    }

    public override void RestAfterKill(Suspect killer) => killer.Timers.Start(TimerType.KILL_COOLDOWN, Rules.AfterKillFrozen, Now);

    /// <summary>A seeker stands still while he counts, and a moment after each find.</summary>
    public bool Rests(Suspect seeker) => seeker.Timers.Left(TimerType.KILL_COOLDOWN, Now) > 0;

    /// <summary>Somebody tumbled out there.</summary>
    public void HeardAt(Vector2 noise) => mBots.Hear(noise);

    public void PutBefore(HidingPlace place, Suspect who) => Put(who, place.Exit);

    public override bool LetsMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } suspect || HasEnded || to.VentId.Length > 0) return false;
        if (Places.Of(suspect) is { } place) return to.HiddenAtId == place.Name && Vector2.Distance(Footing.PlaceOf(to), Footing.PlaceOf(place.Inside)) < 1;
        if (to.HiddenAtId.Length > 0) return false;
        bool hasToStand = suspect.IsDevil && suspect.IsPlaying && Rests(suspect) && suspect.Timers.Runs(TimerType.KILL_COOLDOWN, Now) > kHalts;
        return !hasToStand && base.LetsMove(sender, to);
    }

    public override Position PlaceAsKnown(ClassicSeat reader, ClassicSeat seat) =>
        Find(seat) is { } suspect ? Places.PlaceFor(reader, suspect) : seat.Position!;

    /// <summary>How long each devil rests stands at the top of everybody's screen.</summary>
    public override bool ShowsTimers(ClassicSeat seat) => Find(seat) is { IsDevil: true };

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is { } suspect) Places.Free(suspect);
        base.Left(seat);
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        base.Describe(reader, game);
        game.PutObject(Game.MAZE_STATE, new KeyValues(1).PutByte(MazeState.STATUS, (byte)MazeStatus.DISABLED));
    }

    /// <summary>The sooner all is done, the shorter they have to hide; most of all by what is done under the seekers' noses.</summary>
    public override void SawWork(Suspect worker, Chore done)
    {
        mEnds -= TimeSpan.FromSeconds(worker.IsGhost ? Rules.GhostShortens : Rules.TaskShortens);
        Room.StartTimer(TimerType.GAME_END_TIMER, Math.Max(0, (mEnds - Now).TotalSeconds));
        if (!worker.IsGhost && Errands.Alarm(done, Rules.NoiseRests)) mBots.HearWork(worker.Place);
    }

    public override void CheckEnd()
    {
        if (!IsRunning) return;
        if (!Pumbles.Any()) End(PlayerRole.DEVIL);
        else if (!Devils.Any() || (Errands.All > 0 && Errands.Done == Errands.All)) End(PlayerRole.PUMBLE);
    }

    public override Vector2 StartOf(Suspect suspect)
    {
        if (!suspect.IsDevil) return base.StartOf(suspect);
        var seekers = Suspects.Where(other => other.IsDevil);
        return Map.SeekerSpot(seekers.Count(other => other.Seat.Spawn < suspect.Seat.Spawn), seekers.Count());
    }
}
