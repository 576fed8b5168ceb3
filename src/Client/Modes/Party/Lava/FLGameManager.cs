using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Floor is lava: the wheel, the seconds, the strike, and who is zapped.</summary>
public sealed class FLGameManager : PartyStage
{
    const int kFloors = 4, kShownFrom = 5;
    const float kStrikeClipAfter = 0.4f, kShocked = 0.667f, kPopupStands = 3, kWaveStands = 1, kWaveFades = 1.2f;
    const float kGlowFades = 0.8f, kReadTime = 1, kSpinLoopAfter = 1.2f, kBeat = 2;

    static readonly Color SpiningColor = Color.Parse("#FF000066")!.Value, SpiningStop = Color.Parse("#51071CFF")!.Value;
    static readonly int[][] sGlowing = [[], [0], [0, 1], [0, 2], [0, 1, 2]];

    [Field] MapView mMap = null!;
    [Field] FLDevilScript mDevil = null!;
    [Field] Node textCountWhite = null!;
    [Field] Label mCount = null!;

    FloorIsLava floorIsLava = new();
    Tween? rotationTween, mGlow;
    Routine? mCounting;
    float rawAngle;

    public static FLGameManager? Instance { get; private set; }

    protected override string StatusId => Ids.FIL_STATUS;

    Node[] Segments => field ??= mMap.All("listSpinFloors");
    Node[] Wheel => field ??= mMap.All("SpinningParentObj");

    public IReadOnlyList<FLFloor> Floors => field ??= [.. (mMap.Layout?.Floors ?? []).Select(floor => new FLFloor(floor, mDevil))];

    protected override void OnCreated()
    {
        Instance = this;
        textCountWhite.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        // Strip k lies on floor k, where squad k starts.
        foreach (var (i, strip) in mMap.All("listStrips").Index())
            if (DPGUIColorInfoHandler.Instance.m_teamColorInfo.ElementAtOrDefault(i) is { } team) Tint(strip, team.TeamColor);
        SetFloorLight(true);
    }

    public override Vector2 StartOf(Actor player) => SpotOf(mMap, "SpawnPosTeam", player);

    public override void GetReady()
    {
        ShowOrHideJoysticks(false);
        mDevil.DevilEntry();
    }

    protected override void Show(string stage, bool isLive)
    {
        floorIsLava = gm.GameData.State.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA) ?? floorIsLava;
        if (!isLive) mDevil.Appear();
        switch (stage)
        {
            case Statuses.FL_WAVE_OVERLAY: SpinRoundInit(); break;
            case Statuses.FL_SPIN_STAGE: SpinStart(isLive); break;
            case Statuses.FL_COUNTDOWN_STAGE:
                if (!isLive) SpinStart(isLive);
                mCounting = Run(SpinCountDownStart());
                break;
            case Statuses.FL_FREEZING_STAGE: SpinFreez(); break;
            case Statuses.FL_ELECTROCUTION_STAGE: Run(ElectricFire()); break;
            case Statuses.FL_RETURN_STAGE: ScoreUpdateAndSetIdle(); break;
        }
    }

    void SpinRoundInit()
    {
        ShowOrHideJoysticks(false);
        if (!PartyRoom.Me.IsEleminated()) PartyRoom.MyFigure?.RippleAnimation(true);
        bool isLast = floorIsLava.waveNo == floorIsLava.totalWaves;
        RoundPopUpScreen.Announce(isLast ? QZ_UI_Screen_Strings.FINAL_ROUND : $"{QZ_UI_Screen_Strings.ROUND} {floorIsLava.waveNo}", 0, kReadTime);
        if (isLast) QZ_SoundManager.Instance.PlayAudioClip("Final_Round");
    }

    /// <summary>The wheel begins; whoever comes late sees it where it is by now.</summary>
    void SpinStart(bool isLive)
    {
        foreach (var speaker in mMap.All("listSpeaker")) Play(speaker, "pump", true);
        SetFloorLight(false);
        foreach (var floor in Floors) floor.EnablePlayersOnFloorWithIdleAnim();
        mDevil.UpdatePlayerState(DevilState.Start);
        if (isLive) QZ_SoundManager.Instance.PlayAudioClip("Whistle");
        foreach (var (i, segment) in Segments.Index())
        {
            segment.Active = sGlowing.ElementAtOrDefault(floorIsLava.wavePattern)?.Contains(i) == true;
            Tint(segment, SpiningColor);
        }
        Rotating(isLive ? 0 : PassedOfSpin());
        if (isLive) Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Start"), 0.5f);
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip("Spin_Fast"), kSpinLoopAfter);
        ShowOrHideJoysticks(true);
    }

    float Length => (float)(floorIsLava.startTime + floorIsLava.topSpeedTime + floorIsLava.endTime) / 1000;

    float PassedOfSpin()
    {
        float left = PartyRoom.TimeLeft(StatusId) ?? 0;
        if (PartyRoom.StatusOf(StatusId) == Statuses.FL_SPIN_STAGE) left += Length / 2;
        return Math.Clamp(Length - left, 0, Length);
    }

    /// <summary>Speeds up, runs, slows down; a growing angle turns it clockwise.</summary>
    void Rotating(float from)
    {
        rotationTween?.Stop();
        rotationTween = Tween.Value(this, from, Length, Length - from, passed => TurnTo(AngleAt(passed * 1000))).With(Ease.Linear).OnEnd(() =>
        {
            TurnTo((float)floorIsLava.endAngle);
            QZ_SoundManager.Instance.PlayAudioClip("Spin_Stop");
        });
    }

    float AngleAt(double ms)
    {
        var f = floorIsLava;
        if (ms < f.startTime) return Mix(f.startAngle, f.topSpeedStartAngle, 1 - Math.Cos(ms / f.startTime * Math.PI / 2));
        ms -= f.startTime;
        if (ms < f.topSpeedTime) return Mix(f.topSpeedStartAngle, f.topSpeedEndAngle, ms / f.topSpeedTime);
        ms -= f.topSpeedTime;
        return ms < f.endTime ? Mix(f.topSpeedEndAngle, f.endAngle, Math.Sin(ms / f.endTime * Math.PI / 2)) : (float)f.endAngle;
    }

    static float Mix(double from, double to, double share) => (float)(from + (to - from) * share);

    void TurnTo(float angle)
    {
        rawAngle = angle;
        foreach (var part in Wheel) MapView.Turn(part, angle);
        foreach (var segment in Segments) MapView.Turn(segment, angle);
    }

    /// <summary>The floors under the glowing parts when the wheel rests there.</summary>
    int[] FloorsUnder(double angle)
    {
        int first = ((int)Math.Round(angle / 90) % kFloors + 2 * kFloors - 1) % kFloors;
        return [.. (sGlowing.ElementAtOrDefault(floorIsLava.wavePattern) ?? []).Select(part => (first + part) % kFloors)];
    }

    IEnumerator SpinCountDownStart()
    {
        while (PartyRoom.StatusOf(StatusId) == Statuses.FL_COUNTDOWN_STAGE)
        {
            int left = (int)MathF.Ceiling(PartyRoom.TimeLeft(StatusId) ?? 0);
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

    void SpinFreez()
    {
        mDevil.UpdatePlayerState(DevilState.End);
        PartyRoom.MyFigure?.RippleAnimation(false);
        foreach (var speaker in mMap.All("listSpeaker")) Play(speaker, "idle", true);
        rotationTween?.Stop();
        TurnTo((float)floorIsLava.endAngle);
        ShowOrHideJoysticks(false);
        QZ_SoundManager.Instance.PlayAudioClip("Match_Time_Up");
    }

    IEnumerator ElectricFire()
    {
        PartyRoom.MyFigure?.SetCanEmote(false);
        foreach (var spark in mMap.All("mDevilSparkContainer")) spark.Active = true;
        foreach (var segment in Segments) Tint(segment, SpiningStop);
        var waves = mMap.All("particleSystemsV3");
        foreach (int floor in FloorsUnder(floorIsLava.endAngle)) Flash(waves.ElementAtOrDefault(floor));
        yield return Wait.Seconds(kStrikeClipAfter);
        QZ_SoundManager.Instance.PlayAudioClip("Lightning");
    }

    static void Flash(Node? wave)
    {
        if (wave?.GetBelow<Skeleton>(true) is not { } look) return;
        wave.Active = true;
        look.Alpha = 1;
        look.Play(0, "wave", true);
        look.FadeTo(0, kWaveFades).After(kWaveStands).OnEnd(() => wave.Active = false);
    }

    void ScoreUpdateAndSetIdle()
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

    protected override void OnEliminated(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        PartyMessages.IsEliminatedRecently(player.Id);
        Run(PlayShockAnimation(figure, player));
        if (player.IsMe()) FloorLavaEliminatedScreen.Open(kPopupStands);
        else if (player.PlayerIds()?.SquadId == PartyRoom.MySquadId) SquadEliminateUpdateManager.Instance?.ShowStatus(player);
    }

    protected override void WakeUp()
    {
        if (PartyRoom.MyFigure is not { IsOut: true, Player: { } player } me) return;
        UIManager.Instance.CloseScreen(ScreenId.FloorLavaEliminatedScreenId, false);
        me.PutAt(SpotOf(mMap, "EliminatePosTeam", player));
        me.UpdatePlayerState(DPGPlayerState.Idle, true);
        ShowOrHideJoysticks(true);
    }

    /// <summary>He is shaken and lands on the floe of his squad, where he may walk about.</summary>
    IEnumerator PlayShockAnimation(DPGPlayerController figure, Actor player)
    {
        figure.StopPlayerMovement();
        figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockFloor, true);
        yield return Wait.Seconds(kShocked);
        if (!figure.IsAlive()) yield break;
        var spot = SpotOf(mMap, "EliminatePosTeam", player);
        figure.PutAt(spot);
        figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundAfterShockIn, true);
        figure.Face(spot.X > 1 ? Direction.LEFT : Direction.RIGHT);
        if (figure.mainPlayer) ShowOrHideJoysticks(true);
    }

    /// <summary>I walk from the whistle to the freeze, and always when I am out.</summary>
    static void ShowOrHideJoysticks(bool isShow)
    {
        if (DPGGameManager.Instance?.mainPlayer is not { } me) return;
        me.ignoreJoystickMovement = !isShow && !me.IsOut;
        if (me.ignoreJoystickMovement) me.StopPlayerMovement();
    }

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

    static void Play(Node thing, string clip, bool loop) => thing.GetBelow<Skeleton>(true)?.Play(0, clip, loop);

    /// <summary>Follows the wheel as a person would, and goes to the nearest floor that stays cool.</summary>
    public override void PlayForMe(DPGPlayerController me)
    {
        if (me.IsOut || mMap.Layout is not { } layout) return;
        bool isSpinning = rotationTween is { IsPlaying: true } && PartyRoom.StatusOf(StatusId) == Statuses.FL_SPIN_STAGE;
        int[] hot = FloorsUnder(isSpinning ? rawAngle : floorIsLava.endAngle);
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
