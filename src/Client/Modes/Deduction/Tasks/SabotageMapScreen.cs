using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The map on which devils start a sabotage or the maze.</summary>
public sealed class SabotageMapScreen : PopUp
{
    const string kMaze = "maze";

    /// <summary>Distance between the buttons on maps that don't define positions for them.</summary>
    const float kSpacing = 22;

    /// <summary>Position of the first button on maps that don't define positions for the buttons.</summary>
    static readonly Vector2 sFirstPosition = new(-36, -33);

    /// <summary>Scale of the buttons in the prison, whose rooms are smaller.</summary>
    const float kPrisonScale = 0.65f;

    [Field] DollsHouse mHouse = null!;
    [Field] Template mSabotageButton = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Node mNote = null!;

    readonly List<SabotageButton> mButtons = [];
    SabotageButton MazeBtn = null!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Name of the sprite on a sabotage's button.</summary>
    internal static string SignOf(string sabotage) => $"sabotage_{sabotage}";

    /// <summary>Term for the name of a sabotage.</summary>
    internal static string NameOf(string sabotage) => $"SABOTAGE_{sabotage}";

    public override void OnSetup() => mCloseBtn.Tapped += OnTapOfCloseButton;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this);
        foreach (var sabotage in Game.GameData.Game?.Sabotages ?? [])
            mButtons.Add(AddButton(sabotage.Id, SignOf(sabotage.Id), () => Sabotage(sabotage.Id, (QZMiniTasks)sabotage.GameType)));
        MazeBtn = AddButton(kMaze, "sleuth_maze", MazeButtonOnTap);
        MazeBtn.Node.Active = Game.GameData.Game?.MazeState is { MazeStatus: not MazeStatus.DISABLED };
    }

    SabotageButton AddButton(string id, string sign, Action tapped)
    {
        var button = mSabotageButton.Make(mHouse.Plan).Get<SabotageButton>()!;
        var positionInWorld = PositionInWorld(id);
        if (DollsHouse.IsPrison) button.Node.Scale = new(kPrisonScale);
        var size = button.Rect.Size * button.Node.Scale;
        var positionOnPlan = mHouse.PlaceOfIcon(positionInWorld, size, mButtons.Select(other => other.Node));
        button.SetUp(Content.Get<Sprite>(sign)!, ScriptLocalization.Get(NameOf(id)), positionOnPlan, tapped);
        return button;
    }

    /// <summary>Position in the world for the next button. On maps that don't define positions, the buttons form a row.</summary>
    Vector2 PositionInWorld(string id)
    {
        if (MapThings.Layout?.Plan is { } plan) return plan.Sabotages[id];
        return sFirstPosition + new Vector2(mButtons.Count * kSpacing, 0);
    }

    public override void OnPop() => PopFinished();

    protected override void OnFrame()
    {
        if (Game.GameData.Game is not { } room) return;
        foreach (var button in mButtons) ShowWait(button, room, TimerType.SABOTAGE_COOLDOWN);
        ShowWait(MazeBtn, room, TimerType.MAZE_TIMER);
        mNote.Active = IsBusy;
    }

    /// <summary>True while a sabotage or the maze can be started.</summary>
    public static bool IsReady
    {
        get
        {
            if (IsBusy || Game.GameData.Game is not { } room) return false;
            bool isSabotageReady = room.TimeLeftForTimerType(TimerType.SABOTAGE_COOLDOWN) is null or <= 0;
            bool isMazeReady = room.MazeState is { MazeStatus: not MazeStatus.DISABLED } && room.TimeLeftForTimerType(TimerType.MAZE_TIMER) is null or <= 0;
            return isSabotageReady || isMazeReady;
        }
    }

    /// <summary>True while a sabotage or the maze is going on. Nobody knows how long that will take.</summary>
    static bool IsBusy => Game.GameData.GetActiveSabotageId() is not null || MazeManagerScript.IsHouseEmpty;

    static void ShowWait(SabotageButton button, Protocol.Rooms.Game room, TimerType timer)
    {
        if (IsBusy)
        {
            // The waiting time is unknown, so the button is covered without a countdown.
            button.SetWait(share: 1, seconds: 0);
            return;
        }
        // Without a timer there is no wait, so none of the time is left.
        float left = room.TimeLeftForTimerType(timer) ?? 0;
        float wholeTime = room.TimeLeftStartForTimerType(timer) ?? 1;
        button.SetWait(share: left / wholeTime, seconds: left);
    }

    protected override void OnDisabled() => Game.ReleaseMe(this);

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

    /// <summary>Only closes the screen. A tap on the close button leads to <see cref="OnTapOfCloseButton"/>.</summary>
    static void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.SabotageScreenId);

    static void OnTapOfCloseButton()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ClosedButtonOnTap();
    }
}
