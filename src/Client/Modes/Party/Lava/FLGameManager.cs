using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The arena over the lava: the wheel, the seconds, the strike, and who is zapped.</summary>
public sealed class FLGameManager : Component
{
    const int kShownFrom = 5;
    const float kStrikeClipAfter = 0.4f, kShocked = 0.667f, kPopupStands = 2, kWaveStands = 1;
    const float kGlowFades = 0.8f, kReadTime = 1, kSpinLoopAfter = 1.2f, kBeat = 2;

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

    /// <summary>Where the seconds stand that everybody watches, in the world; empty between them.</summary>
    public Box Counting => textCountWhite.Active ? mCount.Bounds : default;

    Node[] Segments => field ??= mMap.All("listSpinFloors");
    FLSpeakerScript[] Speakers => field ??= [.. mMap.All("listSpeaker").Select(speaker => speaker.Add<FLSpeakerScript>())];
    ElectricWaveScripts[] Waves => field ??= [.. mMap.All("particleSystemsV3").Select(wave => wave.Add<ElectricWaveScripts>())];
    Node[] Wheel => field ??= mMap.All("SpinningParentObj");

    public IReadOnlyList<FLFloor> Floors =>
        field ??= [.. (mMap.Layout?.Floors ?? []).Select(floor => new FLFloor(floor, mDevil, new Node($"Floor {floor.Id}", Node).Add<FLCollision>()))];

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
        // Strip k lies on floor k, where squad k starts.
        foreach (var (i, strip) in mMap.All("listStrips").Index())
            if (DPGUIColorInfoHandler.Instance.m_teamColorInfo.ElementAtOrDefault(i) is { } team) Tint(strip, team.TeamColor);
        SetFloorLight(true);
    }

    public void ReadyToGo()
    {
        ShowOrHideJoysticks(false);
        mDevil.DevilEntry();
    }

    /// <summary>Takes over what the room has drawn for this wave.</summary>
    public void TakeWave() => floorIsLava = PartyRoom.State.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA) ?? floorIsLava;

    /// <summary>For who has missed his entry.</summary>
    public void ShowDevil() => mDevil.Appear();

    public void SpinRoundInit()
    {
        ShowOrHideJoysticks(false);
        if (!PartyRoom.Me.IsEleminated()) PartyRoom.MyFigure?.RippleAnimation(true);
        bool isLast = floorIsLava.waveNo == floorIsLava.totalWaves;
        RoundPopUpScreen.AnnounceRound(floorIsLava.waveNo, floorIsLava.totalWaves, 0, kReadTime);
        if (isLast) QZ_SoundManager.Instance.PlayBeside("Final_Round");
    }

    /// <summary>The wheel begins; whoever comes late sees it where it is by now.</summary>
    public void SpinStart(bool isComingFromBG)
    {
        foreach (var speaker in Speakers) speaker.PlayAnim();
        SetFloorLight(false);
        foreach (var floor in Floors) floor.EnablePlayersOnFloorWithIdleAnim();
        mDevil.UpdatePlayerState(DevilState.Start);
        if (!isComingFromBG) QZ_SoundManager.Instance.PlayAudioClip("Whistle");
        InitWavePattern();
        Rotating(isComingFromBG ? PassedOfSpin() : 0);
        if (!isComingFromBG) Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Start"), 0.5f);
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Fast"), kSpinLoopAfter);
        ShowOrHideJoysticks(true);
    }

    void InitWavePattern()
    {
        int[] glowing = floorIsLava.Glowing;
        foreach (var (i, segment) in Segments.Index())
        {
            // the light of the last wave may still be going out
            if (segment.GetBelow<Graphic>(true) is { } glow) Tween.StopAll(glow.Node);
            segment.Active = glowing.Contains(i);
            Tint(segment, SpiningColor);
        }
    }

    float Length => (float)(floorIsLava.startTime + floorIsLava.topSpeedTime + floorIsLava.endTime) / 1000;

    float PassedOfSpin()
    {
        string stage = PartyRoom.StatusOf(Ids.FIL_STATUS);
        if (stage is not (Statuses.FL_SPIN_STAGE or Statuses.FL_COUNTDOWN_STAGE)) return Length;
        float left = PartyRoom.TimeLeft(Ids.FIL_STATUS) ?? 0;
        if (stage == Statuses.FL_SPIN_STAGE) left += Length / 2;
        return Math.Clamp(Length - left, 0, Length);
    }

    /// <summary>Speeds up, runs, slows down; a growing angle turns it clockwise.</summary>
    void Rotating(float from)
    {
        rotationTween?.Stop();
        rotationTween = Tween.Value(this, from, Length, Length - from, passed => TurnTo((float)floorIsLava.AngleAt(passed))).With(Ease.Linear).OnEnd(() =>
        {
            TurnTo((float)floorIsLava.endAngle);
            QZ_SoundManager.Instance.PlayAudioClip("Spin_Stop");
        });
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
            if (left is > 0 and <= kShownFrom && mCount.Text != $"{left}")
            {
                textCountWhite.Active = true;
                mCount.Text = $"{left}";
                textCountWhite.Scale = new(1.5f);
                textCountWhite.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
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
        PartyRoom.MyFigure?.RippleAnimation(false);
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
        yield return Wait.Seconds(kStrikeClipAfter);
        QZ_SoundManager.Instance.PlayAudioClip("Lightning");
    }

    static void Flash(ElectricWaveScripts? wave)
    {
        wave?.Node.Active = true;
        wave?.FadeOutAnim(kWaveStands);
    }

    public void ScoreUpdateAndSetIdle()
    {
        mDevil.UpdatePlayerState(DevilState.Idle);
        PartyRoom.MyFigure?.SetCanEmote(true);
        QZ_SoundManager.Instance.PlayAudioClip("Points_Counted");
        foreach (var spark in mMap.All("mDevilSparkContainer")) spark.Active = false;
        foreach (var segment in Segments)
            if (segment.GetBelow<Graphic>(true) is { } glow) glow.FadeTo(0, kGlowFades).OnEnd(() => segment.Active = false);
        SetFloorLight(true);
        foreach (var floor in Floors) floor.EnablePlayersOnFloorWithIdleAnim();
        foreach (var figure in PartyRoom.Figures)
            if (!figure.IsOut) figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockVictory, true);
        PartyMessages.UpdateSquadScore(floorIsLava.waveNo, floorIsLava.totalWaves, player => player.ScoreCurrentRound()?.Score ?? 0);
    }

    /// <summary>He is shaken, and lands on the floe of his squad.</summary>
    public void PlayShockAnimation(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        PartyMessages.IsEliminatedRecently(player.Id);
        figure.StopPlayerMovement();
        figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockFloor, true);
        if (player.IsMe()) FloorLavaEliminatedScreen.Open(kPopupStands);
        Run(PlayerSiteOutTheGame(kShocked, true, figure, player));
    }

    /// <summary>While my program slept the wheel went on, and I may have been hit.</summary>
    public void WakeUp()
    {
        if (rotationTween is { IsPlaying: true }) Rotating(PassedOfSpin());
        if (PartyRoom.MyFigure is not { IsOut: true, Player: { } player } me) return;
        UIManager.Instance.CloseScreen(ScreenId.FloorLavaEliminatedScreenId, false);
        Run(PlayerSiteOutTheGame(0, false, me, player));
    }

    /// <summary>There he may walk about.</summary>
    IEnumerator PlayerSiteOutTheGame(float fDelay, bool isShowAnim, DPGPlayerController figure, Actor player)
    {
        if (fDelay > 0) yield return Wait.Seconds(fDelay);
        if (!figure.IsAlive()) yield break;
        var spot = mSpots.GetEliSpawnPos(player);
        figure.PutAt(spot);
        figure.UpdatePlayerState(isShowAnim ? DPGPlayerState.DevilPlayGroundAfterShockIn : DPGPlayerState.Idle, true);
        figure.UpdateDirection(spot.X > 1 ? Direction.LEFT : Direction.RIGHT);
        if (figure.mainPlayer) ShowOrHideJoysticks(true);
    }

    /// <summary>I walk from the whistle to the freeze.</summary>
    static void ShowOrHideJoysticks(bool isShow) => DPGGameManager.Instance?.mainPlayer?.ShowOrHideJoystick(isShow);

    /// <summary>Each floor glows with the music while the devil rests.</summary>
    void SetFloorLight(bool on)
    {
        mGlow?.Stop();
        Graphic[] lights = [.. mMap.All("Floors").Select(floor => floor.GetAllBelow<Graphic>(true).Last())];
        mGlow = Tween.Value(this, 0, MathF.Tau, kBeat, turn =>
        {
            foreach (var (i, light) in lights.Index()) light.Alpha = on ? 0.45f + 0.45f * MathF.Sin(turn + i * MathF.PI / 2) : 0;
        }).With(Ease.Linear);
        if (on) mGlow.Loop(-1);
    }

    static void Tint(Node thing, Color color)
    {
        if (thing.GetBelow<Graphic>(true) is { } look) look.Color = color;
    }

    /// <summary>Follows the wheel as a person would, and goes to the nearest floor that stays cool.</summary>
    public void PlayForMe(DPGPlayerController me)
    {
        if (me.IsOut || mMap.Layout is not { } layout) return;
        bool isSpinning = rotationTween is { IsPlaying: true } && PartyRoom.StatusOf(Ids.FIL_STATUS) == Statuses.FL_SPIN_STAGE;
        int[] hot = floorIsLava.FloorsAt(isSpinning ? rawAngle : floorIsLava.endAngle);
        var goal = layout.Floors.Where(floor => !hot.Contains(floor.Id)).Select(floor => MiddleOf(floor.Shape.Corners))
            .OrderBy(place => Vector2.DistanceSquared(place, me.Node.WorldPosition)).FirstOrDefault();
        me.Guide = () => goal - me.Node.WorldPosition is var way && way.Length() < 0.3f ? default : RoundTheHub(me.Node.WorldPosition, way);
    }

    static Vector2 MiddleOf(IReadOnlyList<Vector2> corners) => corners.Aggregate(Vector2.Zero, (sum, corner) => sum + corner) / corners.Count;

    /// <summary>The devil's stage stands in the way from one side to the other.</summary>
    static Vector2 RoundTheHub(Vector2 from, Vector2 way)
    {
        var hub = new Vector2(0, -0.9f) - from;
        if (hub.Length() > 2.4f || Vector2.Dot(hub, way) < 0) return way;
        var aside = new Vector2(-hub.Y, hub.X);
        return Vector2.Dot(aside, way) < 0 ? -aside : aside;
    }
}
