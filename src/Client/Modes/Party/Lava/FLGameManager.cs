using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows Floor is Lava: the wheel, the countdown, the lightning, and the players whom it hits.</summary>
public sealed class FLGameManager : Component
{
    const int kCountdownStart = 5;
    const float kLightningSoundDelay = 0.4f, kShockTime = 0.667f, kPopupTime = 2, kWaveTime = 1;
    const float kGlowFadeTime = 0.8f, kReadTime = 1, kSpinSoundDelay = 0.5f, kSpinLoopDelay = 1.2f, kBeatTime = 2, kMeanGlow = 0.45f;

    /// <summary>Y position of the devil's stage, and the distance from its centre within which the autopilot walks around the stage.</summary>
    const float kStageY = -0.9f, kStageRadius = 2.4f;

    static readonly Color SpiningColor = Color.Parse("#FF000066")!.Value, SpiningStop = Color.Parse("#51071CFF")!.Value;

    [Field] MapView mMap = null!;
    [Field] FLDevilScript mDevil = null!;
    [Field] FLSpawnPositionScript mSpots = null!;
    [Field] Node textCountWhite = null!;
    [Field] Label mCount = null!;

    FloorIsLava floorIsLava = new();
    Tween? rotationTween, mGlow;
    float rawAngle;

    public static FLGameManager? Instance { get; private set; }

    /// <summary>Bounds of the countdown in world coordinates; empty while it is hidden.</summary>
    public Box CountdownBounds => textCountWhite.Active ? mCount.Bounds : default;

    Node[] Segments => field ??= mMap.All("listSpinFloors");
    FLSpeakerScript[] Speakers => field ??= [.. mMap.All("listSpeaker").Select(speaker => speaker.Add<FLSpeakerScript>())];
    ElectricWaveScripts[] Waves => field ??= [.. mMap.All("particleSystemsV3").Select(wave => wave.Add<ElectricWaveScripts>())];
    Node[] Wheel => field ??= mMap.All("SpinningParentObj");

    public IReadOnlyList<FLFloor> Floors => field ??= [.. (mMap.Layout?.Floors ?? []).Select(MakeFloor)];

    FLFloor MakeFloor(Maps.MapFloor floor)
    {
        var collision = new Node($"Floor {floor.Id}", Node).Add<FLCollision>();
        return new(floor, mDevil, collision);
    }

    protected override void OnCreated()
    {
        Instance = this;
        textCountWhite.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame() => InitFloorIsLava();

    void InitFloorIsLava()
    {
        // Strip i lies on the floor where squad i starts.
        foreach (var (i, strip) in mMap.All("listStrips").Index())
            if (DPGUIColorInfoHandler.Instance.m_teamColorInfo.ElementAtOrDefault(i) is { } team) Tint(strip, team.TeamColor);
        SetFloorLight(true);
    }

    public void ReadyToGo()
    {
        ShowOrHideJoysticks(false);
        mDevil.DevilEntry();
    }

    /// <summary>Reads from the room how the wheel turns in this wave.</summary>
    public void TakeWave() => floorIsLava = PartyRoom.State.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA) ?? floorIsLava;

    public void ShowDevil() => mDevil.Appear();

    public void SpinRoundInit()
    {
        ShowOrHideJoysticks(false);
        if (!PartyRoom.Me.IsEleminated()) PartyRoom.MyFigure?.RippleAnimation(animate: true);
        bool isLast = floorIsLava.waveNo == floorIsLava.totalWaves;
        RoundPopUpScreen.AnnounceRound(floorIsLava.waveNo, floorIsLava.totalWaves, after: 0, stays: kReadTime);
        if (isLast) QZ_SoundManager.Instance.PlayBeside("Final_Round");
    }

    /// <summary>Starts the wheel, and lets the local player walk.</summary>
    /// <param name="isComingFromBG">True if the client has missed the start. The wheel is then shown where it is by now.</param>
    public void SpinStart(bool isComingFromBG)
    {
        foreach (var speaker in Speakers) speaker.PlayAnim();
        SetFloorLight(false);
        LetPlayersBeHitAgain();
        mDevil.UpdatePlayerState(DevilState.Start);
        if (!isComingFromBG) QZ_SoundManager.Instance.PlayAudioClip("Whistle");
        InitWavePattern();
        Rotating(from: isComingFromBG ? SecondsSpun() : 0);
        if (!isComingFromBG) Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Start"), kSpinSoundDelay);
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Fast"), kSpinLoopDelay);
        ShowOrHideJoysticks(true);
    }

    void LetPlayersBeHitAgain()
    {
        foreach (var floor in Floors) floor.EnablePlayersOnFloorWithIdleAnim();
    }

    void InitWavePattern()
    {
        int[] glowing = floorIsLava.Glowing;
        foreach (var (i, segment) in Segments.Index())
        {
            // The glow of the previous wave may still be fading out.
            if (segment.GetBelow<Graphic>(includeInactive: true) is { } glow) Tween.StopAll(glow.Node);
            segment.Active = glowing.Contains(i);
            Tint(segment, SpiningColor);
        }
    }

    /// <summary>Seconds for which the wheel turns in this wave: the sum of its three phases, whose lengths the room gives in milliseconds.</summary>
    float SpinTime => (float)(floorIsLava.startTime + floorIsLava.topSpeedTime + floorIsLava.endTime) / 1000;

    /// <summary>Seconds for which the wheel has been turning.</summary>
    float SecondsSpun()
    {
        string stage = PartyRoom.StatusOf(Ids.FIL_STATUS);
        if (stage is not (Statuses.FL_SPIN_STAGE or Statuses.FL_COUNTDOWN_STAGE)) return SpinTime;
        float left = PartyRoom.TimeLeft(Ids.FIL_STATUS) ?? 0;
        // The wheel also turns during the countdown, which takes about half of the time.
        if (stage == Statuses.FL_SPIN_STAGE) left += SpinTime / 2;
        return Math.Clamp(SpinTime - left, 0, SpinTime);
    }

    /// <summary>Turns the wheel: it speeds up, runs and slows down. A growing angle turns it clockwise.</summary>
    /// <param name="from">Seconds that have already passed since the start.</param>
    void Rotating(float from)
    {
        rotationTween?.Stop();
        rotationTween = Tween.Value(this, from, to: SpinTime, time: SpinTime - from, ShowSpinAt).With(Ease.Linear).OnEnd(StopSpin);

        void ShowSpinAt(float passed) => TurnTo((float)floorIsLava.AngleAt(passed));

        void StopSpin()
        {
            TurnTo((float)floorIsLava.endAngle);
            QZ_SoundManager.Instance.PlayAudioClip("Spin_Stop");
        }
    }

    void TurnTo(float angle)
    {
        rawAngle = angle;
        foreach (var part in Wheel) MapView.Turn(part, angle);
        foreach (var segment in Segments) MapView.Turn(segment, angle);
    }

    public void SpinCountDownStart() => Run(CountDown());

    IEnumerator CountDown()
    {
        while (PartyRoom.StatusOf(Ids.FIL_STATUS) == Statuses.FL_COUNTDOWN_STAGE)
        {
            int left = (int)MathF.Ceiling(PartyRoom.TimeLeft(Ids.FIL_STATUS) ?? 0);
            if (left is > 0 and <= kCountdownStart && mCount.Text != $"{left}")
            {
                textCountWhite.Active = true;
                mCount.Text = $"{left}";
                textCountWhite.Scale = new(1.5f);
                textCountWhite.ScaleTo(x: 1, y: 1, time: 0.3f).With(Ease.OutBack);
                QZ_SoundManager.Instance.PlayAudioClip("Count_Tick");
            }
            yield return null;
        }
        textCountWhite.Active = false;
        mCount.Text = "";
    }

    public void SpinFreez()
    {
        mDevil.UpdatePlayerState(DevilState.End);
        PartyRoom.MyFigure?.RippleAnimation(animate: false);
        foreach (var speaker in Speakers) speaker.StopAnim();
        rotationTween?.Stop();
        TurnTo((float)floorIsLava.endAngle);
        ShowOrHideJoysticks(false);
        QZ_SoundManager.Instance.PlayAudioClip("Match_Time_Up");
    }

    public IEnumerator ElectricFire()
    {
        PartyRoom.MyFigure?.SetCanEmote(false);
        foreach (var spark in mMap.All("mDevilSparkContainer")) spark.Active = true;
        foreach (var segment in Segments) Tint(segment, SpiningStop);
        foreach (int floor in floorIsLava.FloorsAt(floorIsLava.endAngle)) Flash(Waves.ElementAtOrDefault(floor));
        yield return Wait.Seconds(kLightningSoundDelay);
        QZ_SoundManager.Instance.PlayAudioClip("Lightning");
    }

    static void Flash(ElectricWaveScripts? wave)
    {
        wave?.Node.Active = true;
        wave?.FadeOutAnim(kWaveTime);
    }

    public void ScoreUpdateAndSetIdle()
    {
        mDevil.UpdatePlayerState(DevilState.Idle);
        PartyRoom.MyFigure?.SetCanEmote(true);
        QZ_SoundManager.Instance.PlayAudioClip("Points_Counted");
        foreach (var spark in mMap.All("mDevilSparkContainer")) spark.Active = false;
        foreach (var segment in Segments)
            if (segment.GetBelow<Graphic>(includeInactive: true) is { } glow) glow.FadeTo(0, kGlowFadeTime).OnEnd(() => segment.Active = false);
        SetFloorLight(true);
        LetPlayersBeHitAgain();
        foreach (var figure in PartyRoom.Figures)
            if (!figure.IsOut) figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockVictory, force: true);
        PartyMessages.UpdateSquadScore(floorIsLava.waveNo, floorIsLava.totalWaves, player => player.ScoreCurrentRound()?.Score ?? 0);
    }

    /// <summary>Shows how lightning hits a player, and then moves them to the waiting area of their squad.</summary>
    public void PlayShockAnimation(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        // Despite its name, this notes the elimination, for the message at the end of the round.
        PartyMessages.IsEliminatedRecently(player.Id);
        figure.StopPlayerMovement();
        figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockFloor, force: true);
        if (player.IsMe()) FloorLavaEliminatedScreen.Open(kPopupTime);
        Run(PlayerSiteOutTheGame(kShockTime, isShowAnim: true, figure, player));
    }

    /// <summary>Catches up after an interruption: corrects the angle of the wheel, and moves the local player aside if they were hit.</summary>
    public void CatchUp()
    {
        if (rotationTween is { IsPlaying: true }) Rotating(SecondsSpun());
        if (PartyRoom.MyFigure is not { IsOut: true, Player: { } player } me) return;
        UIManager.Instance.CloseScreen(ScreenId.FloorLavaEliminatedScreenId, playAnimation: false);
        Run(PlayerSiteOutTheGame(fDelay: 0, isShowAnim: false, me, player));
    }

    /// <summary>Moves a player who was hit to the waiting area of their squad, where they can walk around.</summary>
    IEnumerator PlayerSiteOutTheGame(float fDelay, bool isShowAnim, DPGPlayerController figure, Actor player)
    {
        if (fDelay > 0) yield return Wait.Seconds(fDelay);
        if (!figure.IsAlive()) yield break;
        var spot = mSpots.GetEliSpawnPos(player);
        figure.PutAt(spot);
        figure.UpdatePlayerState(isShowAnim ? DPGPlayerState.DevilPlayGroundAfterShockIn : DPGPlayerState.Idle, force: true);
        figure.UpdateDirection(spot.X > 0 ? Direction.LEFT : Direction.RIGHT);
        if (figure.mainPlayer) ShowOrHideJoysticks(true);
    }

    /// <summary>Allows or forbids walking for the local player. Eliminated players can always walk.</summary>
    static void ShowOrHideJoysticks(bool isShow) => DPGGameManager.Instance?.mainPlayer?.ShowOrHideJoystick(isShow);

    /// <summary>Lets the lights of the floors pulse in turn, or turns them off.</summary>
    void SetFloorLight(bool on)
    {
        mGlow?.Stop();
        // The last image of a floor is its light.
        Graphic[] lights = [.. mMap.All("Floors").Select(floor => floor.GetAllBelow<Graphic>(includeInactive: true).Last())];
        if (!on)
        {
            foreach (var light in lights) light.Alpha = 0;
            return;
        }
        mGlow = Tween.Value(this, 0, MathF.Tau, kBeatTime, turn =>
        {
            // Each floor is a quarter of a beat ahead of the one before it.
            foreach (var (i, light) in lights.Index()) light.Alpha = kMeanGlow + kMeanGlow * MathF.Sin(turn + i * MathF.PI / 2);
        }).With(Ease.Linear).Loop(times: -1);
    }

    static void Tint(Node thing, Color color)
    {
        if (thing.GetBelow<Graphic>(includeInactive: true) is { } look) look.Color = color;
    }

    /// <summary>
    /// Steers the local player to the nearest safe floor. In the spin stage, the wheel's current angle decides which floors are safe, otherwise its final one.
    /// </summary>
    public void PlayForMe(DPGPlayerController me)
    {
        if (me.IsOut || mMap.Layout is not { } layout) return;
        bool isInSpinStage = rotationTween is { IsPlaying: true } && PartyRoom.StatusOf(Ids.FIL_STATUS) == Statuses.FL_SPIN_STAGE;
        int[] hot = floorIsLava.FloorsAt(isInSpinStage ? rawAngle : floorIsLava.endAngle);
        var safeFloors = layout.Floors.Where(floor => !hot.Contains(floor.Id));
        var goal = safeFloors
            .Select(floor => MiddleOf(floor.Shape.Corners))
            .OrderBy(place => Vector2.DistanceSquared(place, me.Node.WorldPosition))
            .FirstOrDefault();
        me.Guide = () =>
        {
            var way = goal - me.Node.WorldPosition;
            bool hasArrived = way.Length() < 0.3f;
            return hasArrived ? default : LeadAroundStage(me.Node.WorldPosition, way);
        };
    }

    static Vector2 MiddleOf(IReadOnlyList<Vector2> corners) => corners.Aggregate(Vector2.Zero, (sum, corner) => sum + corner) / corners.Count;

    /// <summary>Adjusts a direction so that it leads around the devil's stage in the middle.</summary>
    static Vector2 LeadAroundStage(Vector2 from, Vector2 way)
    {
        var toStage = new Vector2(0, kStageY) - from;
        bool isWayFree = toStage.Length() > kStageRadius || Vector2.Dot(toStage, way) < 0;
        if (isWayFree) return way;
        // Of the two ways around the stage, takes the one that leads more towards the goal.
        var aside = new Vector2(-toStage.Y, toStage.X);
        return Vector2.Dot(aside, way) < 0 ? -aside : aside;
    }
}
