using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The doll round. The doll sings, turns and scans by the room's schedule, and players may run only while it doesn't scan.</summary>
public sealed class SRDollManager : SquidRound
{
    const string SingingAnimKey = "singing", TurnToScanAnimKey = "turn_to_scan", ScanningAnimKey = "scan", TurnToSingAnimKey = "turn_to_sing";
    const float kFlashAlpha = 0.3f, kFlashTime = 1, kVolume = 0.3f, kFinishTime = 0.5f, kWarningTime = 4, MOVING_TIME = 1;

    /// <summary>Seconds between two steps of the autopilot.</summary>
    const float kAutopilotStepTime = 0.15f;

    /// <summary>Seconds until the first shot, between two shots, and from a shot until the victim falls; then the same for the end of the match.</summary>
    const float kShotDelay = 0.9f, kShotInterval = 0.15f, kFallDelay = 0.5f, kEndShotDelay = 0.3f, kEndShotInterval = 0.1f, kEndFallDelay = 0.25f;

    /// <summary>Milliseconds of the turning animation at normal speed.</summary>
    const long lTurnLength = 333;

    /// <summary>Milliseconds of singing above which the doll sings a long or a middle song.</summary>
    const long kLongSong = 6499, kMiddleSong = 4499;
    const long kNotBegun = -1000;

    [Field] RLGLButtonsManager mButtons = null!;
    [Field] Node dollAnim = null!;
    [Field] Image imgDollFlashLightScreen = null!;
    [Field] SoundSource mAudioScourceDoll = null!;
    [Field] Sound mSoundsScanning = null!, mSoundsTurnToSing = null!, mSoundsTurnToScan = null!, mSoundsShock = null!, mKillSound = null!;
    [Field] List<Sound> mDollSing3Sounds = [], mDollSing5Sounds = [], mDollSing7Sounds = [];

    /// <summary>The status that begins at each time, in milliseconds since the start of the round.</summary>
    readonly Dictionary<long, DollStatus> dollStatus = [];

    /// <summary>Milliseconds for which each status lasts, by the time at which it begins. The last status has no end.</summary>
    readonly Dictionary<long, long> timeIntervalForNextStatus = [];
    List<long> listTime = [];
    Skeleton mDoll = null!;
    long lCurrStatusKey = kNotBegun;
    double mStartTime = double.MaxValue;
    float fLastvolume = -1;

    /// <summary>Additional seconds before the latest shot, so that shots that come together are played one after the other.</summary>
    float fkillDelay;

    /// <summary>The local player's position when the scan began or, on the island, after they were thrown back.</summary>
    Vector2 v3LockPlayerPos;
    Tween? mShock;
    bool isReachFinishedLine;

    public static SRDollManager? Instance { get; private set; }

    /// <summary>True while the doll is scanning, until it has eliminated or warned the local player.</summary>
    public bool isScanningOn { get; private set; }

    /// <summary>True while the local player is pushed back for having moved, which happens only on the island.</summary>
    public bool isShockOn => mShock is { IsPlaying: true };
    public DollStatus Status => dollStatus.GetValueOrDefault(lCurrStatusKey);

    /// <summary>True while the figures of other players are held still, because the doll is scanning. Always false on the island.</summary>
    bool ScanningStatus => Status == DollStatus.SCANNING && !IsOnIsland;
    SRSpawnPositionScript Lanes => (SRSpawnPositionScript)Spots;
    static RoundRules.DollRules Rules => MatchRules.Of<RoundRules>().Doll;
    static float MOVE_DISTANCE => Rules.Step;
    static bool isGameInProgress => Room is { GameStatus: GameStatus.IN_PROGRESS };
    static bool IsOnIsland => Game.GameData.Mode == GameMode.SQUID_ISLAND;

    /// <summary>Length of a step. In this round, `DevilVision` is a factor for it, and `PumbleVision` is the duration of a step in seconds.</summary>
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
        if (volume != fLastvolume)
        {
            mAudioScourceDoll.Volume = volume;
            fLastvolume = volume;
        }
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

    /// <summary>
    /// Gives the doll the status that is due. The start of the round is derived from the room's timer. The earliest start counts, so that a late message
    /// can't put the doll back to an earlier status.
    /// </summary>
    void ChekNextAction()
    {
        if (Room!.Timers?.GetValueOrDefault(TimerType.STATUS_CHANGE_IN) is { } timer)
        {
            float secondsSinceStart = timer.TimeLeftStartInSec - timer.TimeLeftInSec;
            mStartTime = Math.Min(mStartTime, Clock.AppNow - secondsSinceStart);
        }
        double elapsedMilliseconds = (Clock.AppNow - mStartTime) * 1000;
        int current = listTime.FindLastIndex(at => at <= elapsedMilliseconds);
        if (current < 0 || listTime[current] == lCurrStatusKey) return;
        lCurrStatusKey = listTime[current];
        UpdateDollStatus();
    }

    /// <summary>Makes the doll begin its current status again.</summary>
    void ReSetDollLogic() => lCurrStatusKey = kNotBegun;

    void UpdateDollStatus()
    {
        isScanningOn = Status == DollStatus.SCANNING;
        mButtons.Warn(isWatched: Status is DollStatus.TURN_TO_SCAN or DollStatus.SCANNING);
        switch (Status)
        {
            case DollStatus.SINGING:
                mButtons.StartFTUE();
                UpdateDollAnimState(DollState.Singing);
                if (timeIntervalForNextStatus.TryGetValue(lCurrStatusKey, out long length)) Sing(length);
                break;
            case DollStatus.TURN_TO_SCAN:
                mButtons.StopFTUE();
                UpdateDollAnimState(DollState.TurnToScan);
                Flash(SquidColors.Late);
                PlayOnDoll(mSoundsTurnToScan, loop: false);
                break;
            case DollStatus.SCANNING:
                TintLiving(SquidColors.Watched);
                UpdateDollAnimState(DollState.Scanning);
                PlayOnDoll(mSoundsScanning, loop: true);
                v3LockPlayerPos = MyFigure?.Node.WorldPosition ?? default;
                break;
            case DollStatus.TURN_TO_SING:
                TintLiving(Color.White);
                UpdateDollAnimState(DollState.TurnToSing);
                Flash(SquidColors.Calm);
                PlayOnDoll(mSoundsTurnToSing, loop: false);
                break;
        }
    }

    /// <summary>Colours all living players. Those who have been shot keep their colour until they fall.</summary>
    static void TintLiving(Color color)
    {
        foreach (var figure in Figures) if (figure is { isGhost: false, Player.IsAlive: true }) figure.Tint(color);
    }

    void UpdateDollAnimState(DollState state)
    {
        mDoll.Speed = 1;
        switch (state)
        {
            case DollState.Singing: mDoll.Play(track: 0, SingingAnimKey, loop: true); break;
            case DollState.TurnToScan: Turn(TurnToScanAnimKey, ScanningAnimKey); break;
            case DollState.Scanning: mDoll.Play(track: 0, ScanningAnimKey, loop: true); break;
            case DollState.TurnToSing: Turn(TurnToSingAnimKey, SingingAnimKey); break;
        }
    }

    /// <summary>Plays a turn of the doll in just the time that the schedule has for it.</summary>
    void Turn(string clip, string next)
    {
        if (timeIntervalForNextStatus.TryGetValue(lCurrStatusKey, out long time)) mDoll.Speed = lTurnLength / (float)time;
        mDoll.Play(track: 0, clip, loop: false);
        mDoll.Queue(track: 0, next, loop: true);
    }

    void Sing(long length)
    {
        var songs = length switch
        {
            > kLongSong => mDollSing7Sounds,
            > kMiddleSong => mDollSing5Sounds,
            _ => mDollSing3Sounds,
        };
        int song = Room?.SquidGameData?.dollSong ?? 0;
        if (song >= 0 && song < songs.Count) PlayOnDoll(songs[song], loop: false);
    }

    void PlayOnDoll(Sound clip, bool loop)
    {
        mAudioScourceDoll.Clip = clip;
        mAudioScourceDoll.Loop = loop;
        mAudioScourceDoll.Play();
    }

    void StopSoundClip() => mAudioScourceDoll.Stop();

    void Flash(Color color)
    {
        imgDollFlashLightScreen.Color = color with { A = kFlashAlpha };
        imgDollFlashLightScreen.FadeTo(0, kFlashTime);
    }

    /// <summary>
    /// Checks whether the local player runs during a scan. On the island they are thrown back, in the playground they are reported to the room. The last
    /// step before the scan may still end.
    /// </summary>
    void ScanMe()
    {
        if (!Plays || isReachFinishedLine || MyFigure is not { isGhost: false } me) return;
        var at = me.Node.WorldPosition;
        bool hasMovedForward = at.X > v3LockPlayerPos.X && Vector2.Distance(v3LockPlayerPos, at) >= Rules.MoveAllowed;
        if (!hasMovedForward) return;
        if (IsOnIsland)
        {
            if (!isShockOn) MoveBackward(me);
            return;
        }
        isScanningOn = false;
        Game.SFS.KillPlayer(Me!);
    }

    /// <summary>Moves the player one step forward, for each tap. The step gets slower until the next tap begins a new one.</summary>
    public void MoveForward()
    {
        if (!Plays || !isGameInProgress || MyFigure is not { isGhost: false } me) return;
        if (isReachFinishedLine || isShockOn) return;
        var at = me.Node.WorldPosition;
        me.Go(at with { X = at.X + fMoveDistance }, fMovingTime, PlayerState.Walk).OnEnd(() => me.UpdatePlayerState(PlayerState.Idle));
    }

    /// <summary>Throws the player back for having moved. A player who is still at the start only walks on the spot.</summary>
    void MoveBackward(SRPlayerController me)
    {
        const float kTime = 0.5f;
        QZ_SoundManager.Instance.PlayAudioClip(mSoundsShock);
        var at = me.Node.WorldPosition;
        bool isAtStart = at.X <= Lanes.StartLine.WorldPosition.X;
        var goal = isAtStart ? at : at with { X = at.X - Rules.ThrownBack };
        var state = isAtStart ? PlayerState.Walk : PlayerState.Shock;
        mShock = me.Go(goal, kTime, state).OnEnd(() =>
        {
            v3LockPlayerPos = me.Node.WorldPosition;
            me.UpdatePlayerState(PlayerState.Idle);
        });
    }

    public override void OnPlayerFrame(SRPlayerController me)
    {
        if (!Plays || !isGameInProgress) return;
        bool isAcross = me.Node.WorldPosition.X > Lanes.EndLine.WorldPosition.X;
        if (isAcross == isReachFinishedLine) return;
        isReachFinishedLine = isAcross;
        if (!isAcross)
        {
            // The room has rejected the last steps, and moved the player back.
            mButtons.ShowTapToMoveButton();
            return;
        }
        mButtons.HideTapToMoveButton();
        // The room lets only those through who are across, so it needs the position first.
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

    /// <summary>Everybody looks towards the finish.</summary>
    public override Direction LooksFrom(Player player, Vector2 place) => Direction.RIGHT;

    /// <summary>
    /// Position at which a player's figure appears. The room decides how far the player has got, but not the lane: each client puts its own player near the
    /// middle.
    /// </summary>
    public override Vector2 CurrentPosition(Player player) => Lanes.GetSpawnPos(player) with { X = base.CurrentPosition(player).X };

    /// <summary>Keeps the other figures in their lanes. During a scan in the playground, only those across the finish line are moved.</summary>
    public override Vector2? PositionFor(SRPlayerController figure, Vector2 roomPosition)
    {
        bool isAcross = roomPosition.X >= Lanes.EndLine.WorldPosition.X;
        if (ScanningStatus && !isAcross) return null;
        return new(roomPosition.X, figure.Node.WorldPosition.Y);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        base.ListenToEvents(name, gameEvent);
        if (gameEvent is PlayerKilledEvent killed) Run(RLGLPlayerKilledEvent(killed));
        else if (gameEvent is TaskFailedEvent) TakeWarning();
    }

    /// <summary>Called when the doll has seen the local player move, but only warns them, since they are new.</summary>
    void TakeWarning()
    {
        isScanningOn = false;
        Flash(SquidColors.Late);
        QZ_SoundManager.Instance.PlayAudioClip(mSoundsShock);
        SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("DOLL_WARNS"), showDelay: 0, kWarningTime);
    }

    /// <summary>Plays how a player is shot. Shots that come together are played one after the other.</summary>
    IEnumerator RLGLPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { } victim) yield break;
        victim.Tint(SquidColors.Hit);
        bool isEnd = Room is { GameStatus: GameStatus.GAME_END };
        if (isEnd || isGameInProgress)
        {
            float shotDelay = isEnd ? kEndShotDelay : kShotDelay;
            float fallDelay = isEnd ? kEndFallDelay : kFallDelay;
            fkillDelay += isEnd ? kEndShotInterval : kShotInterval;
            yield return Wait.Seconds(shotDelay + fkillDelay);
            QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
            // During the round, other players fall with the shot.
            if (isEnd || victim.mainPlayer) yield return Wait.Seconds(fallDelay);
        }
        if (!victim.IsAlive()) yield break;
        victim.Tint(Color.White);
        victim.Die(spawnDeadBody: true);
        if (victim.mainPlayer) ShowMyDeath(killed);
        else Eliminations.OnOtherPlayerDeath(victim);
        // Later shots don't have to wait for this one.
        yield return Wait.Seconds(2);
        fkillDelay = 0;
    }

    void ShowMyDeath(PlayerKilledEvent killed)
    {
        mButtons.HideTapToMoveButton();
        // In this round, BYSELF stands for players who moved while the doll was looking.
        var reason = killed.KillReason == KillReason.BYSELF ? LostReason.Seen : LostReasons.Of(killed.KillReason);
        Eliminations.OnMyPlayerDeath(ScreenId.Event_PlayerKilledPopUpId, killed.KillAnimationTimeout / 1000, reason);
    }

    public override void PlayForMe()
    {
        if (Status != DollStatus.SINGING || MyFigure is not { } me) return;
        // Begins the next step before the last one has slowed down, like a player who taps fast.
        bool hasJustStepped = me.fPosTween is { IsPlaying: true, Time: < kAutopilotStepTime };
        if (!hasJustStepped) MoveForward();
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status is GameStatus.IN_PROGRESS or GameStatus.MATCH_INIT) return;
        if (status == GameStatus.READY_TO_GO)
        {
            mButtons.EnableTapToMoveButton();
            return;
        }
        mButtons.HideTapToMoveButton();
        isScanningOn = false;
        StopSoundClip();
        UpdateDollAnimState(DollState.Scanning);
    }

    protected override void OnFullState()
    {
        ReSetDollLogic();
        if (!Plays) mButtons.HideTapToMoveButton();
        else if (isReachFinishedLine && !IsThrough(Me) && MyFigure is { } me)
        {
            // The connection may have been lost before the room learned that the player is across.
            me.UpdatePosition();
            Game.SFS.CompleteTask(Util.GetSRTaskID());
        }
    }
}
