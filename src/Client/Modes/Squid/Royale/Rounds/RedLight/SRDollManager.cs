using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The doll: sings, turns and looks by the room's timetable. I run while it sings and freeze while it looks.</summary>
public sealed class SRDollManager : SquidRound
{
    const float kFlash = 0.3f, kFlashTime = 1, kVolume = 0.3f, kCaught = 0.03f, kFinishTime = 0.5f, kShotAfter = 0.9f, kNextShot = 0.15f, kFalls = 0.5f;
    const long lTurnTo = 333, kLongSong = 6499, kMiddleSong = 4499;

    [Field] SRSpawnPositionScript mSpots = null!;
    [Field] RLGLButtonsManager mButtons = null!;
    [Field] Node dollAnim = null!;
    [Field] Image imgDollFlashLightScreen = null!;
    [Field] SoundSource mAudioScourceDoll = null!;
    [Field] Sound mSoundsScanning = null!, mSoundsTurnToSing = null!, mSoundsTurnToScan = null!, mSoundsShock = null!, mKillSound = null!;
    [Field] List<Sound> mDollSing3Sounds = [], mDollSing5Sounds = [], mDollSing7Sounds = [];

    readonly List<(long At, DollStatus Status)> listTime = [];
    Skeleton mDoll = null!;
    int mCurrent = -1;
    float fkillDelay;
    Vector2 v3LockPlayerPos;
    bool isReachFinishedLine;

    public static SRDollManager? Instance { get; private set; }

    /// <summary>It looks, and I have not moved yet.</summary>
    public bool isScanningOn { get; private set; }

    /// <summary>On the island I am being pushed back.</summary>
    public bool isShockOn { get; private set; }
    public bool HasFinished => isReachFinishedLine;
    static bool IsOnIsland => Game.GameData.Mode == GameMode.SQUID_ISLAND;
    static float StepWay => (float)(Room?.GameSettings?.DevilVision ?? 1) * 0.38f;
    static float StepTime => (float)(Room?.GameSettings?.PumbleVision ?? 1);

    public DollStatus Status => mCurrent < 0 ? DollStatus.NONE : listTime[mCurrent].Status;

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
        mAudioScourceDoll.Volume = QZ_SoundManager.SFXVolumeLevel * kVolume;
        if (Room is not { GameStatus: GameStatus.IN_PROGRESS } room) return;
        if (listTime.Count == 0) TakeTimetable(room);
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0, start = room.TimeLeftStartForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1;
        long elapsed = (long)((start - left) * 1000);
        int now = listTime.FindLastIndex(entry => entry.At <= elapsed);
        if (now != mCurrent && now >= 0) UpdateDollStatus(now);
        if (isScanningOn) ScanMe();
    }

    void TakeTimetable(Game room)
    {
        foreach (var (at, status) in room.SquidGameData?.dollStatusMap ?? []) listTime.Add((at, status));
    }

    void UpdateDollStatus(int entry)
    {
        mCurrent = entry;
        long? interval = entry + 1 < listTime.Count ? listTime[entry + 1].At - listTime[entry].At : null;
        mDoll.Speed = 1;
        isScanningOn = Status == DollStatus.SCANNING;
        switch (Status)
        {
            case DollStatus.SINGING:
                mDoll.Play(0, "singing", true);
                if (interval is { } length) Sing(length);
                mButtons.StartFTUE();
                break;
            case DollStatus.TURN_TO_SCAN:
                mButtons.StopFTUE();
                mDoll.Speed = lTurnTo / (float)(interval ?? lTurnTo);
                mDoll.Play(0, "turn_to_scan", false);
                Flash(SquidColors.Late);
                PlayOnDoll(mSoundsTurnToScan, false);
                break;
            case DollStatus.SCANNING:
                foreach (var figure in Figures) if (!figure.isGhost) figure.Tint(SquidColors.Looked);
                mDoll.Play(0, "scan", true);
                PlayOnDoll(mSoundsScanning, true);
                v3LockPlayerPos = MyFigure?.Node.WorldPosition ?? default;
                break;
            case DollStatus.TURN_TO_SING:
                foreach (var figure in Figures) if (!figure.isGhost) figure.Tint(Color.White);
                mDoll.Speed = lTurnTo / (float)(interval ?? lTurnTo);
                mDoll.Play(0, "turn_to_sing", false);
                Flash(SquidColors.Calm);
                PlayOnDoll(mSoundsTurnToSing, false);
                break;
        }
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
        if (Vector2.DistanceSquared(v3LockPlayerPos, at) < kCaught || at.X <= v3LockPlayerPos.X) return;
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
        if (MyFigure is not { isGhost: false } me || isReachFinishedLine || isShockOn || !Plays || Room?.GameStatus != GameStatus.IN_PROGRESS) return;
        var at = me.Node.WorldPosition;
        me.Go(at with { X = at.X + StepWay }, StepTime, PlayerState.Walk).OnEnd(() => me.UpdatePlayerState(PlayerState.Idle));
    }

    /// <summary>Zapped: half a step back.</summary>
    void MoveBackward(SRPlayerController me)
    {
        const float kBack = 0.35f, kTime = 0.5f;
        isShockOn = true;
        QZ_SoundManager.Instance.PlayAudioClip(mSoundsShock);
        var at = me.Node.WorldPosition;
        bool isAtStart = at.X <= mSpots.StartLine.WorldPosition.X;
        me.Go(isAtStart ? at : at with { X = at.X - kBack }, kTime, isAtStart ? PlayerState.Walk : PlayerState.Shock).OnEnd(() =>
        {
            isShockOn = false;
            v3LockPlayerPos = me.Node.WorldPosition;
            me.UpdatePlayerState(PlayerState.Idle);
        });
    }

    public override void Watch(SRPlayerController me)
    {
        if (isReachFinishedLine || !Plays || Room?.GameStatus != GameStatus.IN_PROGRESS) return;
        if (me.Node.WorldPosition.X <= mSpots.EndLine.WorldPosition.X) return;
        isReachFinishedLine = true;
        mButtons.HideTapToMoveButton();
        me.UpdatePosition();
        Game.SFS.CompleteTask(Util.GetSRTaskID());
        var at = me.Node.WorldPosition;
        me.Go(at with { X = mSpots.EndPlayerPosX.WorldPosition.X }, kFinishTime, PlayerState.Walk).OnEnd(() => me.UpdatePlayerState(PlayerState.MazeWin));
    }

    public override bool ShowsNames => false;

    /// <summary>All eyes are on the finish.</summary>
    public override Direction LooksFrom(Player player, Vector2 place) => Direction.RIGHT;

    public override Vector2 GetSpawnPos(Player player) =>
        mSpots.GetSpawnPos(player, Entered) is var place && !player.IsMe && player.Position is { } at ? place with { X = at.GetPosX() } : place;

    /// <summary>Everybody keeps his lane, and nobody is seen to move while it looks.</summary>
    public override Vector2? PlaceOf(SRPlayerController figure, Vector2 said) =>
        Status == DollStatus.SCANNING && !IsOnIsland && said.X < mSpots.EndLine.WorldPosition.X ? null : new(said.X, figure.Node.WorldPosition.Y);

    public override void OnKilled(SRGameSceneManager scene, PlayerKilledEvent killed) => Run(RLGLPlayerKilledEvent(scene, killed));

    /// <summary>Shots that come together go off one after the other.</summary>
    IEnumerator RLGLPlayerKilledEvent(SRGameSceneManager scene, PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { } victim) yield break;
        victim.Tint(SquidColors.Hit);
        if (Room?.GameStatus == GameStatus.IN_PROGRESS)
        {
            yield return Wait.Seconds(kShotAfter + (fkillDelay += kNextShot));
            QZ_SoundManager.Instance.PlayAudioClip(mKillSound);
            if (victim.mainPlayer) yield return Wait.Seconds(kFalls);
        }
        if (!victim.IsAlive()) yield break;
        victim.Tint(Color.White);
        victim.Die(true);
        if (victim.mainPlayer)
        {
            mButtons.HideTapToMoveButton();
            scene.Eliminations.OnMyPlayerDeath(ScreenId.Event_PlayerKilledPopUpId, killed.KillAnimationTimeout / 1000);
        }
        else scene.Eliminations.OnOtherPlayerDeath(victim);
        yield return Wait.Seconds(2);
        fkillDelay = 0;
    }

    public override void PlayForMe()
    {
        if (Status != DollStatus.SINGING || MyFigure is not { } me) return;
        // It knows the song no better than I do, but it never tires.
        bool isTurning = mCurrent + 1 < listTime.Count && me.fPosTween is { IsPlaying: true, Time: < 0.15f };
        if (!isTurning) MoveForward();
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status is GameStatus.IN_PROGRESS or GameStatus.MATCH_INIT) return;
        mButtons.HideTapToMoveButton(isRoundOver: status != GameStatus.READY_TO_GO);
        if (status == GameStatus.READY_TO_GO) return;
        isScanningOn = false;
        mAudioScourceDoll.Stop();
        mButtons.StopFTUE();
    }

    protected override void OnFullState() => mCurrent = -1;
}
