using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;
using static QZ_MiniTasks.QZMiniTasks;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The tasks of the local player's squad on the island: shows the list, leads to them, and runs the mini-games.</summary>
public sealed class SILInGameTaskManager : Component
{
    /// <summary>Task id of the buzzer, the same as that of the bell on other maps.</summary>
    const string kBuzzer = TaskRoomData.kBell;
    const float fillSpeed = 1;

    static readonly Dictionary<string, QZMiniTasks> sGames = new()
    {
        ["si.mg.pdr"] = eReadyTheDollRoom,
        ["si.mg.cfd"] = eClearDollField,
        ["si.mg.stc"] = eStirTheCandy,
        ["si.mg.ptc"] = eCookieSort,
        ["si.mg.smb"] = eMarbleCollector,
        ["si.mg.crk"] = eFillTheCracks,
    };

    [Field] InGameTaskList TaskList = null!;
    [Field] Image imgTaskBarFiller = null!;
    [Field] Label txt_TaskTaskPre = null!;
    [Field] PadMap mPadMap = null!;
    [Field] QZ_MiniTasksManager mHost = null!;
    [Field] TaskHelpArrows mArrows = null!;

    string selectedTaskId = "";
    float mProgress;
    bool mWereOthersReady;

    public static SILInGameTaskManager? Instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static SquidIslandData? Island => Game.GameData.Game?.SquidIslandData;

    protected override void OnCreated()
    {
        Instance = this;
        mHost.OnMiniTaskCompleted += OnMiniTaskCompleted;
        mHost.OnMiniTaskClosed += OnMiniTaskClosed;
        Texts.Changed += UpdatePlayerTasks;
    }

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnDestroyed()
    {
        Texts.Changed -= UpdatePlayerTasks;
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        if (imgTaskBarFiller.Fill == mProgress) return;
        // The bar moves towards the progress, at most by this step.
        float step = fillSpeed * Clock.Delta;
        imgTaskBarFiller.Fill = Math.Clamp(mProgress, imgTaskBarFiller.Fill - step, imgTaskBarFiller.Fill + step);
        txt_TaskTaskPre.Text = $"{(int)(imgTaskBarFiller.Fill * 100)}%";
    }

    /// <summary>Shows the new tasks. Called whenever the players come to the island.</summary>
    public void BeginAnew()
    {
        // Loads no mini-games, since the room doesn't send their types on the island. Each one is loaded when it opens.
        mHost.ReLoadMiniTasks();
        TaskList.RemoveAllTask();
        UpdatePlayerTasks();
        // A player who rejoins may find all tasks done.
        CheckAllTaskDone();
    }

    public void StartTaskWithId(string taskId)
    {
        if (mHost.mCurrentActiveMiniTask != eNone || !sGames.TryGetValue(taskId, out var game)) return;
        selectedTaskId = taskId;
        Game.SFS.StartTask(taskId);
        mHost.StartMiniTask(game, locationId: null);
    }

    /// <summary>Closes the mini-game and removes the arrows, e.g. after somebody has pressed the buzzer.</summary>
    public void CloseGame()
    {
        mHost.Clear();
        mArrows.DeleteAllArrrow();
    }

    /// <summary>Closes the mini-game if another member of the squad has finished its task.</summary>
    public void UpdateMiniGameOpenOrClosed(string iTaskId)
    {
        bool isOpen = iTaskId == selectedTaskId && mHost.mCurrentActiveMiniTask != eNone;
        if (isOpen && Island.MyTasks.Exists(task => task.IsDone && task.Id == iTaskId)) mHost.ForceCloseTheMiniTask();
    }

    void UpdatePlayerTasks()
    {
        bool plays = Game.GameData.GetMyPlayer() is { IsSpectator: false };
        TaskList.Node.Active = plays;
        if (!plays) return;
        var tasks = Island.MyTasks;
        string header = QZ_UI_Screen_Strings.TASK_FINISH_MSG + "{0}"; // The list inserts how many tasks are finished.
        // The list of the guards has the colour of a hunter's list.
        TaskList.Show(tasks, fixes: [], isImposter: Game.GameData.GetMyPlayer()!.IsDevil, header, hasHorns: false);
        mProgress = ProgressOf(tasks);
        CurrentalyActiveTask(tasks);
        mPadMap.Redraw();
    }

    /// <summary>Progress of all tasks together, from 0 to 1. Each item counts as one step, and so does a task without items.</summary>
    static float ProgressOf(List<RoomTask> tasks)
    {
        int allSteps = 0;
        int stepsDone = 0;
        foreach (var task in tasks)
        {
            int steps = Math.Max(1, task.ItemsNeeded);
            allSteps += steps;
            stepsDone += task.IsDone ? steps : task.ItemsCollected;
        }
        return allSteps == 0 ? 0 : stepsDone / (float)allSteps;
    }

    /// <summary>Makes the objects of open tasks usable, and shows arrows that lead there.</summary>
    void CurrentalyActiveTask(List<RoomTask> tasks)
    {
        bool isRoaming = Game.GameData.Game is { GameStatus: GameStatus.IN_ISLAND };
        if (isRoaming && !Island.IsMySquadReady) mArrows.DelayFirstArrows();
        foreach (var thing in ActionableObjectManager.gameTaskList.Where(thing => thing.buttonType == ButtonType.USE))
        {
            bool isOpen = tasks.Exists(task => !task.IsDone && task.Id == thing.sTaskId);
            thing.IsWanted = isOpen;
            if (isOpen && isRoaming) mArrows.AddArrrowToPos(thing.sTaskId, thing.Node.WorldPosition, isTaskArrow: true);
            else mArrows.DeleteArrrowByTaskId(thing.sTaskId);
        }
    }

    /// <summary>Leads the player to the buzzer once their squad has finished all tasks. Also tells the player when the other squad has finished.</summary>
    void CheckAllTaskDone()
    {
        if (Game.GameData.Game is not { GameStatus: GameStatus.IN_ISLAND } || Game.GameData.GetMyPlayer() is not { IsSpectator: false }) return;
        bool areOthersNewlyReady = !mWereOthersReady && Island.AreOthersReady;
        mWereOthersReady = Island.AreOthersReady;
        var hud = SRInGameManager.Instance;
        if (areOthersNewlyReady)
        {
            string term = Island.IsMySquadReady ? "BUZZER_RACE" : "OTHERS_READY";
            hud?.InitConsoleMessage(ScriptLocalization.Format(term, IslandQueries.NameOf(IslandQueries.OtherSquad)), showDelay: 0, hideDelay: 6);
        }
        else if (Island.IsMySquadReady)
            hud?.InitConsoleMessage(QZ_UI_Screen_Strings.PRESS_THE_BUZZER_TO_ACTIVATE_SQUID_ROYALE, showDelay: 1.5f, hideDelay: 7);
        if (Island.IsMySquadReady) ShowWayToBuzzer();
    }

    void ShowWayToBuzzer()
    {
        if (ActionableObjectManager.GetTaskObjectBaseOnTaskId(kBuzzer) is not [var buzzer, ..]) return;
        mArrows.AddArrrowToPos(kBuzzer, buzzer.Node.WorldPosition, isTaskArrow: true);
    }

    void OnMiniTaskCompleted()
    {
        Game.SFS.CompleteTask(selectedTaskId);
        Game.GetMySRPlayerController()?.PlayerVoiceController.PlayRandomHappyClip();
    }

    /// <summary>Called when a mini-game closes without a win.</summary>
    static void OnMiniTaskClosed() => Game.GetMySRPlayerController()?.PlayerVoiceController.PlayRandomSadClip();

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is SquidIslandDataUpdatedEvent or TaskCompletedEvent or FullStateRefreshEvent) UpdatePlayerTasks();
        if (gameEvent is TaskCompletedEvent or FullStateRefreshEvent) CheckAllTaskDone();
    }
}
