using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The doll: sings, turns and looks by the room's timetable. I run while it sings and freeze while it looks.</summary>
public sealed class SRDollManager : SquidRound
{
    const string SingingAnimKey = "singing", TurnToScanAnimKey = "turn_to_scan", ScanningAnimKey = "scan", TurnToSingAnimKey = "turn_to_sing";
    const float kFlash = 0.3f, kFlashTime = 1, kVolume = 0.3f, kFinishTime = 0.5f, kReads = 4, MOVING_TIME = 1;

    /// <summary>Until a shot is heard, the next one after it, and until who was hit falls.</summary>
    const float kShotAfter = 0.9f, kNextShot = 0.15f, kFalls = 0.5f, kLastShotAfter = 0.3f, kNextLastShot = 0.1f, kFallsAtEnd = 0.25f;
    const long lTurnTo = 333, kLongSong = 6499, kMiddleSong = 4499, kNotBegun = -1000;

    [Field] RLGLButtonsManager mButtons = null!;
    [Field] Node dollAnim = null!;
    [Field] Image imgDollFlashLightScreen = null!;
    [Field] SoundSource mAudioScourceDoll = null!;
    [Field] Sound mSoundsScanning = null!, mSoundsTurnToSing = null!, mSoundsTurnToScan = null!, mSoundsShock = null!, mKillSound = null!;
    [Field] List<Sound> mDollSing3Sounds = [], mDollSing5Sounds = [], mDollSing7Sounds = [];

    /// <summary>What it begins when, in thousandths of a second from the start of the round.</summary>
    readonly Dictionary<long, DollStatus> dollStatus = [];
    readonly Dictionary<long, long> timeIntervalForNextStatus = [];
    List<long> listTime = [];
    Skeleton mDoll = null!;
    long lCurrStatusKey = kNotBegun;
    double mBegan = double.MaxValue;
    float fkillDelay, fLastvolume = -1;
    Vector2 v3LockPlayerPos;
    Tween? mShock;
    bool isReachFinishedLine;

    public static SRDollManager? Instance { get; private set; }

    /// <summary>It looks, and I have not moved yet.</summary>
    public bool isScanningOn { get; private set; }

    /// <summary>On the island I am being pushed back.</summary>
    public bool isShockOn => mShock is { IsPlaying: true };
    public bool HasFinished => isReachFinishedLine;
    public DollStatus Status => dollStatus.GetValueOrDefault(lCurrStatusKey);

    /// <summary>Nobody is seen to move now. The island lets them: there it costs only a step.</summary>
    bool ScanningStatus => Status == DollStatus.SCANNING && !IsOnIsland;
    SRSpawnPositionScript Lanes => (SRSpawnPositionScript)Spots;
    static RoundRules.DollRules Rules => MatchRules.Of<RoundRules>().Doll;
    static float MOVE_DISTANCE => Rules.Step;
    static bool isGameInProgress => Room is { GameStatus: GameStatus.IN_PROGRESS };
    static bool IsOnIsland => Game.GameData.Mode == GameMode.SQUID_ISLAND;
    static float fMoveDistance => (float)(Room?.GameSettings?.DevilVision ?? 1) * MOVE_DISTANCE;
    static float fMovingTime => (float)(Room?.GameSettings?.PumbleVision ?? MOVING_TIME);

    protected override void OnCreated()
    {
        Instance = this;
        mDoll = dollAnim.GetBelow<Skeleton>()!;
        imgDollFlashLightScreen.Alpha = 0;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        float volume = QZ_SoundManager.SFXVolumeLevel * kVolume;
        if (volume != fLastvolume) mAudioScourceDoll.Volume = fLastvolume = volume;
        if (!isGameInProgress) return;
        if (listTime.Count == 0) TakeTimetable();
        ChekNextAction();
        if (isScanningOn) ScanMe();
    }

    void TakeTimetable()
    {
        foreach (var (at, status) in Room?.SquidGameData?.dollStatusMap ?? []) dollStatus[at] = status;
        listTime = [.. dollStatus.Keys.Order()];
        for (int i = 1; i < listTime.Count; i++) timeIntervalForNextStatus[listTime[i - 1]] = listTime[i] - listTime[i - 1];
    }

    /// <summary>By the room's clock, so that a break does not put it out of step; a word that is late does not turn it back to sing on.</summary>
    void ChekNextAction()
    {
        if (Room!.Timers?.GetValueOrDefault(TimerType.STATUS_CHANGE_IN) is { } until)
            mBegan = Math.Min(mBegan, Clock.AppNow - (until.TimeLeftStartInSec - until.TimeLeftInSec));
        int now = listTime.FindLastIndex(at => at <= (Clock.AppNow - mBegan) * 1000);
        if (now < 0 || listTime[now] == lCurrStatusKey) return;
        lCurrStatusKey = listTime[now];
        UpdateDollStatus();
    }

    /// <summary>Whatever it does just now begins anew.</summary>
    void ReSetDollLogic() => lCurrStatusKey = kNotBegun;

    void UpdateDollStatus()
    {
        isScanningOn = Status == DollStatus.SCANNING;
        mButtons.Warn(Status is DollStatus.TURN_TO_SCAN or DollStatus.SCANNING);
        switch (Status)
        {
            case DollStatus.SINGING:
                UpdateDollAnimState(DollState.Singing);
                if (timeIntervalForNextStatus.TryGetValue(lCurrStatusKey, out long length)) Sing(length);
                break;
            case DollStatus.TURN_TO_SCAN:
                UpdateDollAnimState(DollState.TurnToScan);
                Flash(SquidColors.Late);
                PlayOnDoll(mSoundsTurnToScan, false);
                break;
            case DollStatus.SCANNING:
                TintLiving(SquidColors.Looked);
                UpdateDollAnimState(DollState.Scanning);
                PlayOnDoll(mSoundsScanning, true);
                v3LockPlayerPos = MyFigure?.Node.WorldPosition ?? default;
                break;
            case DollStatus.TURN_TO_SING:
                TintLiving(Color.White);
                UpdateDollAnimState(DollState.TurnToSing);
                Flash(SquidColors.Calm);
                PlayOnDoll(mSoundsTurnToSing, false);
                break;
        }
    }

    /// <summary>Who was hit keeps the colour of the shot until he falls.</summary>
    static void TintLiving(Color color)
    {
        foreach (var figure in Figures) if (figure is { isGhost: false, Player.IsAlive: true }) figure.Tint(color);
    }

    void UpdateDollAnimState(DollState state)
    {
        mDoll.Speed = 1;
        switch (state)
        {
            case DollState.Singing:
                mButtons.StartFTUE();
                mDoll.Play(0, SingingAnimKey, true);
                break;
            case DollState.TurnToScan:
                mButtons.StopFTUE();
                Turn(TurnToScanAnimKey, ScanningAnimKey);
                break;
            case DollState.Scanning: mDoll.Play(0, ScanningAnimKey, true); break;
            case DollState.TurnToSing: Turn(TurnToSingAnimKey, SingingAnimKey); break;
        }
    }

    /// <summary>In just the time that the timetable leaves for it.</summary>
    void Turn(string clip, string next)
    {
        if (timeIntervalForNextStatus.TryGetValue(lCurrStatusKey, out long time)) mDoll.Speed = lTurnTo / (float)time;
        mDoll.Play(0, clip, false);
        mDoll.Queue(0, next, true);
    }

    void Sing(long length)
    {
        var songs = length > kLongSong ? mDollSing7Sounds : length > kMiddleSong ? mDollSing5Sounds : mDollSing3Sounds;
        int song = Room?.SquidGameData?.dollSong ?? 0;
        if (song >= 0 && song < songs.Count) PlayOnDoll(songs[song], false);
    }

    void PlayOnDoll(Sound clip, bool loop)
    {
        (mAudioScourceDoll.Clip, mAudioScourceDoll.Loop) = (clip, loop);
        mAudioScourceDoll.Play();
    }

    void StopSoundClip() => mAudioScourceDoll.Stop();

    void Flash(Color color)
    {
        imgDollFlashLightScreen.Color = color with { A = kFlash };
        imgDollFlashLightScreen.FadeTo(0, kFlashTime);
    }

    /// <summary>Only forward steps count, and a slide that was under way is forgiven.</summary>
    void ScanMe()
    {
        if (!Plays || isReachFinishedLine || MyFigure is not { isGhost: false } me) return;
        var at = me.Node.WorldPosition;
        if (Vector2.Distance(v3LockPlayerPos, at) < Rules.MoveAllowed || at.X <= v3LockPlayerPos.X) return;
        if (IsOnIsland)
        {
            if (!isShockOn) MoveBackward(me);
            return;
        }
        isScanningOn = false;
        Game.SFS.KillPlayer(Me!);
    }

    /// <summary>One tap: a step that slows down; the next tap begins a new one.</summary>
    public void MoveForward()
    {
        if (MyFigure is not { isGhost: false } me || isReachFinishedLine || isShockOn || !Plays || !isGameInProgress) return;
        var at = me.Node.WorldPosition;
        me.Go(at with { X = at.X + fMoveDistance }, fMovingTime, PlayerState.Walk).OnEnd(() => me.UpdatePlayerState(PlayerState.Idle));
    }

    /// <summary>Zapped: half a step back.</summary>
    void MoveBackward(SRPlayerController me)
    {
        const float kTime = 0.5f;
        QZ_SoundManager.Instance.PlayAudioClip(mSoundsShock);
        var at = me.Node.WorldPosition;
        bool isAtStart = at.X <= Lanes.StartLine.WorldPosition.X;
        mShock = me.Go(isAtStart ? at : at with { X = at.X - Rules.ThrownBack }, kTime, isAtStart ? PlayerState.Walk : PlayerState.Shock).OnEnd(() =>
        {
            v3LockPlayerPos = me.Node.WorldPosition;
            me.UpdatePlayerState(PlayerState.Idle);
        });
    }

    public override void Watch(SRPlayerController me)
    {
        if (!Plays || !isGameInProgress) return;
        bool isAcross = me.Node.WorldPosition.X > Lanes.EndLine.WorldPosition.X;
        if (isAcross == isReachFinishedLine) return;
        isReachFinishedLine = isAcross;
        if (!isAcross)
        {
            // The room did not believe my last steps and has put me back.
            mButtons.ShowTapToMoveButton();
            return;
        }
        mButtons.HideTapToMoveButton();
        me.UpdatePosition();
        Game.SFS.CompleteTask(Util.GetSRTaskID());
        var at = me.Node.WorldPosition;
        me.Go(at with { X = Lanes.EndPlayerPosX.WorldPosition.X }, kFinishTime, PlayerState.Walk).OnEnd(() =>
        {
            StopSoundClip();
            me.UpdatePlayerState(PlayerState.MazeWin);
        });
    }

    public override bool IsCrowded => true;

    /// <summary>All eyes are on the finish.</summary>
    public override Direction LooksFrom(Player player, Vector2 place) => Direction.RIGHT;

    /// <summary>The room knows how far he has got; his lane is another on each screen.</summary>
    public override Vector2 PlaceNow(Player player) => Lanes.GetSpawnPos(player) with { X = base.PlaceNow(player).X };

    /// <summary>Everybody keeps his lane, and nobody is seen to move while it looks.</summary>
    public override Vector2? PlaceOf(SRPlayerController figure, Vector2 said) =>
        ScanningStatus && said.X < Lanes.EndLine.WorldPosition.X ? null : new(said.X, figure.Node.WorldPosition.Y);

    protected override void ListenToEvents(string name, CoreEvent? told)
    {
        base.ListenToEvents(name, told);
        if (told is PlayerKilledEvent killed) Run(RLGLPlayerKilledEvent(killed));
        else if (told is TaskFailedEvent) TakeWarning();
    }

    /// <summary>It saw me, but whoever is new here is let off once.</summary>
    void TakeWarning()
    {
        isScanningOn = false;
        Flash(SquidColors.Late);
        QZ_SoundManager.Instance.PlayAudioClip(mSoundsShock);
        SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("DOLL_WARNS"), 0, kReads);
    }

    /// <summary>Shots that come together go off one after the other.</summary>
    IEnumerator RLGLPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { } victim) yield break;
        victim.Tint(SquidColors.Hit);
        bool isEnd = Room is { GameStatus: GameStatus.GAME_END };
        if (isEnd || isGameInProgress)
        {
            fkillDelay += isEnd ? kNextLastShot : kNextShot;
            yield return Wait.Seconds((isEnd ? kLastShotAfter : kShotAfter) + fkillDelay);
            QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
            if (isEnd || victim.mainPlayer) yield return Wait.Seconds(isEnd ? kFallsAtEnd : kFalls);
        }
        if (!victim.IsAlive()) yield break;
        victim.Tint(Color.White);
        victim.Die(true);
        if (victim.mainPlayer)
        {
            mButtons.HideTapToMoveButton();
            Eliminations.OnMyPlayerDeath(ScreenId.Event_PlayerKilledPopUpId, killed.KillAnimationTimeout / 1000,
                killed.KillReason == KillReason.BYSELF ? LostReason.Seen : LostReasons.Of(killed.KillReason));
        }
        else Eliminations.OnOtherPlayerDeath(victim);
        yield return Wait.Seconds(2);
        fkillDelay = 0;
    }

    public override void PlayForMe()
    {
        if (Status != DollStatus.SINGING || MyFigure is not { } me) return;
        // It knows the song no better than I do, but it never tires.
        if (me.fPosTween is not { IsPlaying: true, Time: < 0.15f }) MoveForward();
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status is GameStatus.IN_PROGRESS or GameStatus.MATCH_INIT) return;
        mButtons.HideTapToMoveButton(isRoundOver: status != GameStatus.READY_TO_GO);
        if (status == GameStatus.READY_TO_GO) return;
        isScanningOn = false;
        StopSoundClip();
        UpdateDollAnimState(DollState.Scanning);
        mButtons.StopFTUE();
    }

    protected override void OnFullState()
    {
        ReSetDollLogic();
        if (!Plays) mButtons.HideTapToMoveButton();
        else if (isReachFinishedLine && !IsThrough(Me) && MyFigure is { } me)
        {
            // The line may have broken before the room heard that I am across.
            me.UpdatePosition();
            Game.SFS.CompleteTask(Util.GetSRTaskID());
        }
    }
}
