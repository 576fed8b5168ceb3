using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The devil's map: one tap breaks something in the house.</summary>
public sealed class SabotageMapScreen : PopUp
{
    const string TASK_ID_HELLGATE = "S1", TASK_ID_MONSTER = "S2", TASK_ID_LIGHTOFF = "S3";
    const string TASK_ID_JAIL_LOCKDOWN = "JBS1", TASK_ID_DEFUSE_BOMB = "JBS2", JB_TASK_ID_RESTARTLIGHT = "JBS3", kMaze = "maze";
    static readonly (string Id, QZMiniTasks Kind)[] sMansion =
        [(TASK_ID_HELLGATE, QZMiniTasks.eHellsGate), (TASK_ID_MONSTER, QZMiniTasks.eMonsterSpawn), (TASK_ID_LIGHTOFF, QZMiniTasks.eFireplace)];
    static readonly (string Id, QZMiniTasks Kind)[] sPrison =
    [
        (TASK_ID_JAIL_LOCKDOWN, QZMiniTasks.eLockdown), (TASK_ID_DEFUSE_BOMB, QZMiniTasks.eDiffuseExplosive), (JB_TASK_ID_RESTARTLIGHT, QZMiniTasks.eBlackout),
    ];

    /// <summary>So far apart they lie on a plan without its house.</summary>
    const float kApart = 15;
    const float kButton = 100;

    [Field] DollsHouse mHouse = null!;
    [Field] Template mSabotageButton = null!;
    [Field] Button mCloseBtn = null!;

    readonly List<SabotageButton> mButtons = [];
    SabotageButton MazeBtn = null!;

    static GameManager Game => GameManager.GetInstance();
    static bool IsPrison => Game.GameData.Map == GameMap.PRISON;

    public override void OnSetup() => mCloseBtn.Tapped += OnTapOfCloseButton;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        foreach (var (id, kind) in IsPrison ? sPrison : sMansion) mButtons.Add(Put(id, $"sabotage_{id}", () => Sabotage(id, kind)));
        MazeBtn = Put(kMaze, "sleuth_maze", MazeButtonOnTap);
        MazeBtn.Node.Active = Game.GameData.Game?.MazeState is { MazeStatus: not MazeStatus.DISABLED };
    }

    SabotageButton Put(string id, string sign, Action tapped)
    {
        var button = mSabotageButton.Make(mHouse.Plan).Get<SabotageButton>()!;
        var place = MapThings.Layout?.Plan?.Sabotages[id] ?? new(mButtons.Count * kApart, 0);
        button.Take(Content.Get<Sprite>(sign)!, mHouse.PlaceOfIcon(place, kButton), tapped);
        return button;
    }

    public override void OnPop() => PopFinished();

    protected override void OnFrame()
    {
        if (Game.GameData.Game is not { } room) return;
        foreach (var button in mButtons) button.SetWait(LeftOf(room, TimerType.SABOTAGE_COOLDOWN));
        MazeBtn.SetWait(LeftOf(room, TimerType.MAZE_TIMER));
    }

    static float LeftOf(Protocol.Rooms.Game room, TimerType timer) => Game.GameData.GetActiveSabotageId() is not null ? 1
        : (room.TimeLeftForTimerType(timer) ?? 0) / (room.TimeLeftStartForTimerType(timer) ?? 1);

    protected override void OnDisabled()
    {
        if (Game.PlayerCanvasMode == PlayerCanvasMode.eInGameUI && MatchFamilies.Current is { LetsRoam: true })
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
    }

    static void Sabotage(string id, QZMiniTasks kind)
    {
        Game.SFS.StartTask(id);
        QZPlayerProfileInfoManager.TotalSaboatges++;
        QZGameAnalyticsDataHandler.Instance.IncrementSabotageInitiatedCount(kind);
        ClosedButtonOnTap();
    }

    static void MazeButtonOnTap()
    {
        Game.SFS.StartMaze();
        ClosedButtonOnTap();
    }

    static void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.SabotageScreenId);

    static void OnTapOfCloseButton()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ClosedButtonOnTap();
    }
}
