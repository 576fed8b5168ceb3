using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The local player's tasks in a hidden-role match: fills task list and progress bar, and starts and reports the mini-games.</summary>
public sealed class InGameTaskManager : Component
{
    // Ids of the tasks and sabotage fixes on both maps, as the server sends them. The dot at the end of "1.2.3." belongs to the id.
    public const string MINI_GAME_1d1d1 = "1.1.1", MINI_GAME_1d1d2 = "1.1.2", MINI_GAME_1d1d3 = "1.1.3", MINI_GAME_1d2d1 = "1.2.1",
        MINI_GAME_1d2d2 = "1.2.2", MINI_GAME_1d2d3 = "1.2.3.", MINI_GAME_1d3d1 = "1.3.1", MINI_GAME_1d3d2 = "1.3.2",
        MINI_GAME_1d3d3 = "1.3.3", MINI_GAME_2 = "2", MINI_GAME_3 = "3", MINI_GAME_4 = "4", MINI_GAME_5 = "5", MINI_GAME_6 = "6",
        MINI_GAME_7d1 = "7.1", MINI_GAME_7d2 = "7.2", MINI_GAME_8 = "8", MINI_GAME_9 = "9", MINI_GAME_10 = "10", MINI_GAME_11 = "11",
        MINI_GAME_12 = "12";
    public const string HELLGATE = "SF1", MONSTER_1 = "SF2.1", MONSTER_2 = "SF2.2", LIGHTOFF = "SF3";
    public const string JB_BLIND_CAMERA = "jb.bc", JB_BLIND_CAMERA_1 = "jb.bc1", JB_BLIND_CAMERA_2 = "jb.bc2",
        JB_LOCATE_COP_CAR = "jb.lc", JB_OPEN_CELL = "jb.oc", JB_SPRAY_PAINT_WALL = "jb.sw", JB_SPRAY_PAINT_WALL1 = "jb.sw1",
        JB_COLLECT_CASH = "jb.cc", JB_FAKE_FINGERPRINT = "jb.ff", JB_CRACK_VAULT = "jb.cv", JB_TAKE_MUGSHOT = "jb.tm",
        JB_VEND_ITEM = "jb.vi", JB_VEND_ITEM_1 = "jb.vi1", JB_VEND_ITEM_2 = "jb.vi2", JB_FIND_OBJECT = "jb.fo", JB_OPEN_LOCK = "jb.ol",
        JB_DISABLE_ALARM = "jb.da", JB_SEARCH_FINGERPRINT = "jb.sf", JB_LOCKDOWN = "JBSF1", JB_DEFUSE_BOMB = "JBSF2",
        JB_LIGHT_OFF = "JBSF3";

    const float fillSpeed = 1, kMinShownTime = 0.5f, kMessageDelay = 3;
    const int kNameLength = 14;

    /// <summary>Seconds for which a noise stays marked on the map.</summary>
    const float kNoiseTime = 12;

    [Field] InGameTaskList TaskList = null!;
    [Field] Image imgTaskBarFiller = null!;
    [Field] Label txt_TaskTaskPre = null!, mBarWord = null!;
    [Field] Node mTaskBarFillerHolder = null!;
    [Field] QZ_MiniTasksManager mHost = null!;
    [Field] AutoTaskCompleteScript mAutoTaskBar = null!;
    [Field] TaskHelpArrows mArrows = null!;
    [Field] PadMap mPadMap = null!;

    readonly List<RoomTask> mSabotageFixTasks = [];
    string selectedTaskId = "";
    string? mActiveSabotage;
    bool mHasShownMap;
    float targetTaskBarFiller;
    int mShownSeconds = -1;

    public static InGameTaskManager? Instance { get; private set; }

    /// <summary>The tasks that the local player still has to do; empty for devils.</summary>
    public List<RoomTask> listMyActiveTasks { get; } = [];
    public IReadOnlyList<RoomTask> sabotageFixTasks => mSabotageFixTasks;

    /// <summary>Position where somebody is doing a task or has just done one, if the local player is a hunter who heard it; else null.</summary>
    public Vector2? Noise { get; private set; }

    /// <summary>The only robber who still has crimes to do, once the local player has finished. Null for captured players, who can't help.</summary>
    public Player? LastUnfinishedRobber { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    protected override void OnCreated()
    {
        Instance = this;
        imgTaskBarFiller.Fill = 0;
        txt_TaskTaskPre.Text = "0%";
        MatchTasks.Start = StartTaskWithId;
        MatchTasks.Refresh = Refresh;
        MatchTasks.Close = mHost.Clear;
        mHost.OnMiniTaskCompleted += OnMiniTaskCompleted;
        mHost.OnMiniTaskClosed += OnMiniTaskClosed;
        Texts.Changed += Refresh;
    }

    protected override void OnDestroyed()
    {
        if (Instance != this) return;
        Instance = null;
        MatchTasks.Start = null;
        MatchTasks.Refresh = MatchTasks.Close = null;
        Texts.Changed -= Refresh;
    }

    protected override void OnFrame()
    {
        if (imgTaskBarFiller.Fill < targetTaskBarFiller)
        {
            imgTaskBarFiller.Fill = Math.Min(targetTaskBarFiller, imgTaskBarFiller.Fill + fillSpeed * Clock.Delta);
            txt_TaskTaskPre.Text = $"{(int)(imgTaskBarFiller.Fill * 100)}%";
        }
        if (mSabotageFixTasks.Count > 0) SetSabotageFixMessages();
    }

    public void StartTaskWithId(string taskId, string subTaskId, string locationId)
    {
        if (mHost.mCurrentActiveMiniTask != QZMiniTasks.eNone) return;
        selectedTaskId = taskId;
        Game.SFS.StartTask(taskId);
        mHost.StartMiniTask(GameOf(taskId), locationId == "" ? null : locationId);
    }

    /// <summary>The mini-game that the room has assigned to a task; the candles if the task is unknown.</summary>
    static QZMiniTasks GameOf(string taskId)
    {
        var tasks = (Me?.Tasks ?? []).Concat(Game.GameData.Game?.SabotageFixes ?? []);
        var task = tasks.FirstOrDefault(known => known.Id == taskId);
        return task is null ? QZMiniTasks.eCandle : (QZMiniTasks)task.GameType;
    }

    /// <summary>Updates the task list, the progress bar, the map and the arrows from the room's data.</summary>
    void Refresh()
    {
        if (Game.GameData.Game is not { } room || Me is not { } me) return;
        UpdatePlayerTaskProgress(room.CompletedTaskCount, room.TotalTaskCount);
        mTaskBarFillerHolder.Active = room.GameSettings?.TaskBarUpdate != TaskbarUpdate.NEVER;
        // For devils the bar shows the progress of the others, which is why it gets a label.
        string termForHunters = Game.Mode == GameMode.COPS_N_ROBBERS ? "CRIMES" : "TASKS";
        mBarWord.Term = me.IsDevil ? termForHunters : "";
        UpdatePlayerTasks(room.SabotageFixes ?? [], me);
        foreach (var task in me.Tasks ?? [])
            if (task.IsDone) ActionableObjectManager.GetTaskObjectBaseOnTaskId(task.Id).ForEach(thing => thing.ShowDone());
        mPadMap.Redraw();
        mAutoTaskBar.Show(me, hasTasks: listMyActiveTasks.Count > 0);
        mArrows.Show(me, listMyActiveTasks, mSabotageFixTasks);
        // Closes the mini-game if somebody else has fixed the sabotage. Waits for a frame, since the player may have just fixed it themselves.
        Schedule(CloseFixedSabotage, after: 0);
        PlaySabotageClips(room, me);
    }

    /// <summary>Plays the sounds for a sabotage that has just begun, or stops them if it is over.</summary>
    void PlaySabotageClips(Game room, Player me)
    {
        var alarm = room.GameStatus == GameStatus.IN_PROGRESS ? Game.GameData.GetActiveSabotageId() : null;
        if (alarm == mActiveSabotage) return;
        mActiveSabotage = alarm;
        mHost.CheckAndPlaySabotageActiveClip();
        // Devils don't regret a sabotage.
        if (alarm is not null && !me.IsDevil) PlaySadClip();
    }

    void UpdatePlayerTaskProgress(int completed, int total)
    {
        targetTaskBarFiller = total > 0 ? completed / (float)total : 0;
        QZGameAnalyticsDataHandler.Instance.TaskCompletePercentByPumbles = (int)(targetTaskBarFiller * 100);
    }

    void UpdatePlayerTasks(List<RoomTask> fixes, Player me)
    {
        var isShown = !me.IsSpectator;
        TaskList.Node.Active = isShown;
        bool listsTasks = isShown && (!me.IsDevil || PretendsToHaveTasks(me));
        List<RoomTask> mine = listsTasks ? (me.Tasks ?? []).FindAll(IsListed) : [];
        mSabotageFixTasks.Clear();
        if (me.IsAlive && isShown) mSabotageFixTasks.AddRange(fixes.FindAll(fix => fix is { Enabled: true, IsDone: false }));
        listMyActiveTasks.Clear();
        if (!me.IsDevil) listMyActiveTasks.AddRange(mine.FindAll(task => !task.IsDone));
        LastUnfinishedRobber = FindLastUnfinishedRobber();
        ShowTaskList(mine, me);
        // New rows of sabotage fixes have no text yet, so the next frame must write it even if the seconds stay the same.
        mShownSeconds = -1;
        ActionableObjectManager.DisableTasks(isDisabled: me.IsAutoCompleteEnabled);
    }

    /// <summary>Fills the task list. Once only one other robber has crimes left, it tells how to help them in place of the player's own tasks.</summary>
    void ShowTaskList(List<RoomTask> mine, Player me)
    {
        if (LastUnfinishedRobber is { } friend)
        {
            TaskList.Show([], mSabotageFixTasks, isImposter: false, QZ_UI_Screen_Strings.ROBBERS_TASK, advice: AdviceFor(friend));
            return;
        }
        // The list of a devil has horns, that of a cop doesn't.
        bool hasHorns = MatchTraits.Current.Hunters != HunterKind.Cops;
        string advice = me.IsDevil ? ScriptLocalization.Get(AdviceOf(Game.Mode)) : "";
        TaskList.Show(mine, mSabotageFixTasks, me.IsDevil, HeaderOf(Game.Mode, me), hasHorns, advice);
    }

    static Player? FindLastUnfinishedRobber()
    {
        if (Game.Mode != GameMode.COPS_N_ROBBERS) return null;
        if (Me is not { IsDevil: false, IsSpectator: false, IsCaptured: false, AllTasksDone: true }) return null;
        var unfinished = Game.GameData.Game?.Players.FindAll(player => player is { IsDevil: false, AllTasksDone: false });
        return unfinished is [var friend] ? friend : null;
    }

    /// <summary>Whether a task stands in the list. A finished step disappears if another one takes its place.</summary>
    static bool IsListed(RoomTask task)
    {
        bool hasNextStep = task.HasSubTasks;
        return task.IsDone ? !hasNextStep : task.Enabled;
    }

    /// <summary>Shows the seconds until a ghost's task completes automatically.</summary>
    public void StartFillOnAutoComplete(string id, float fTimer, float fMaxTimer)
    {
        SetAutoCompleteID(id);
        string seconds = fTimer < kMinShownTime ? "" : $"[{(int)fTimer}]";
        TaskList.GetTaskHolderByID(id)?.SetTimerText(seconds, fill: 1 - fTimer / fMaxTimer);
    }

    public void StopFillOnAutoComplete(string id)
    {
        SetAutoCompleteID("");
        TaskList.GetTaskHolderByID(id)?.SetTimerText(text: "", fill: 0);
    }

    void SetAutoCompleteID(string iD) => TaskList.AutoCompleteCurrentTaskID = iD;

    /// <summary>Whether the player is a living devil in murder mystery, who pretends to have tasks.</summary>
    public static bool PretendsToHaveTasks(Player me) => me is { IsDevil: true, IsAlive: true } && Game.Mode == GameMode.MURDER_MYSTERY;

    /// <summary>Title of the task list. "{0}" stands for the numbers of completed and of all tasks.</summary>
    static string HeaderOf(GameMode mode, Player me) => (mode, me.IsDevil) switch
    {
        (GameMode.HIDE_N_SEEK, true) => QZ_UI_Screen_Strings.DEVIL_OBJ_MESSAGE,
        (GameMode.COPS_N_ROBBERS, true) => QZ_UI_Screen_Strings.COPS_TASK,
        (GameMode.COPS_N_ROBBERS, false) => QZ_UI_Screen_Strings.ROBBERS_TASK + "{0}",
        (_, true) => PretendsToHaveTasks(me) ? QZ_UI_Screen_Strings.IMPOSTER_TASK : ScriptLocalization.Get("GHOST_DEVIL_TASK"),
        _ => QZ_UI_Screen_Strings.TASK_FINISH_MSG + "{0}",
    };

    /// <summary>Text that tells how to help a player: by freeing them from the cell, or by luring the cops away.</summary>
    public static string AdviceFor(Player friend)
    {
        bool isInCell = friend.IsCaptured && Game.GameData.Game?.MazeState?.Has(friend.Id) != true;
        return ScriptLocalization.Format(isInCell ? "HANGS_ON_CAUGHT" : "HANGS_ON", ClassicLooks.NameOf(friend, kNameLength));
    }

    /// <summary>Term of the advice that hunters read in place of tasks; empty for devils who pretend to have tasks.</summary>
    static string AdviceOf(GameMode mode) => mode switch
    {
        GameMode.HIDE_N_SEEK => AdviceForSeeker(),
        GameMode.COPS_N_ROBBERS => AdviceForCop(Game.GameData.Game?.Players.FindAll(player => !player.IsDevil) ?? []),
        _ => PretendsToHaveTasks(Me!) ? "" : "GHOST_DEVIL_SABOTAGES",
    };

    static string AdviceForSeeker()
    {
        bool isAnybodyFound = Game.GameData.Game?.Players.Exists(player => player is { IsDevil: false, IsAlive: false }) == true;
        return isAnybodyFound ? "SEEKERS_LOCATE" : "DEVIL_HS_TUTO_3";
    }

    /// <summary>Term of the advice for cops. If all robbers are captured, only the maze can still free them.</summary>
    static string AdviceForCop(List<Player> robbers)
    {
        int captured = robbers.Count(robber => robber.IsCaptured);
        if (captured == 0) return "COPS_LOCATE";
        return captured == robbers.Count ? "ALL_CAUGHT_BUT_RACING" : "GUARD_CELL_PREVENT_RESCUE";
    }

    /// <summary>Shows a hunter where another player is doing a task or has just done one: on the map and in a message. Cops also get an arrow.</summary>
    public void ReportCrime(string taskId)
    {
        if (ActionableObjectManager.GetTaskObjectBaseOnTaskId(taskId).FirstOrDefault() is not { } thing) return;
        SetNoise(thing.Node.WorldPosition);
        Unschedule(ForgetNoise);
        Schedule(ForgetNoise, kNoiseTime);
        if (MatchTraits.Current.PointsToTasks) ShowCrimeToCop(thing);
        else ShowNoiseToSeeker(thing);
    }

    /// <summary>Leads a cop to a crime with an arrow. The message is left out while there is another one.</summary>
    void ShowCrimeToCop(ActionableObject thing)
    {
        mArrows.Follow(thing.Node.WorldPosition);
        if (InGameManager.Instance is not { IsMessageShown: false } messages) return;
        string text = ScriptLocalization.Format("CRIME_ALARM", QZ_UtilityClass.GetRoomName(thing.RoomId));
        messages.InitConsoleMessage(text, showDelay: 0, hideDelay: 3);
    }

    /// <summary>Tells a seeker in which room a noise was. Since there is no arrow, the message always comes, if need be after the current one.</summary>
    void ShowNoiseToSeeker(ActionableObject thing)
    {
        if (!mHasShownMap)
        {
            // The first noise opens the map, since not everybody knows the rooms by name.
            mHasShownMap = true;
            TaskList.ShowView(map: true);
        }
        if (InGameManager.Instance is not { } messages) return;
        string text = ScriptLocalization.Format("TASK_NOISE", QZ_UtilityClass.GetRoomName(thing.RoomId));
        messages.InitConsoleMessage(text, showDelay: messages.IsMessageShown ? kMessageDelay : 0, hideDelay: 3);
    }

    void ForgetNoise() => SetNoise(null);

    void SetNoise(Vector2? noise)
    {
        Noise = noise;
        mPadMap.Redraw();
    }

    /// <summary>Updates the seconds that are left to fix a sabotage.</summary>
    void SetSabotageFixMessages()
    {
        var left = (int)MathF.Ceiling(Game.GameData.Game?.TimeLeftForTimerType(TimerType.SABOTAGE_WIN_IN) ?? 0);
        if (left == mShownSeconds) return;
        mShownSeconds = left;
        string timer = left >= 1 ? $" [{left}]" : "";
        foreach (var fix in mSabotageFixTasks)
            TaskList.GetTaskHolderByID(fix.Id)?.SetTaskAndRoom(fix.GetLocalizedTaskRoomName(), fix.GetLocalizedTaskDescription(), timer);
    }

    void CloseFixedSabotage()
    {
        if (mHost.mQZCurrentMiniTaskDetail is { isSabotage: true } && !mSabotageFixTasks.Exists(fix => fix.Id == selectedTaskId))
            mHost.ForceCloseSabotageTasks();
    }

    void OnMiniTaskCompleted()
    {
        Game.SFS.CompleteTask(selectedTaskId);
        var tasks = Me?.Tasks ?? [];
        if (tasks.Find(task => task.Id == selectedTaskId) is { } done && FindNextStep(done, tasks) is { } next)
            mHost.Step = ScriptLocalization.Format("TASK_STEP", done.SubIndex + 1, done.SubTotal, next.GetLocalizedTaskRoomName());
        if (Game.GetMyClassicFigure() is not PlayerController me) return;
        me.PlayerVoiceController.PlayRandomHappyClip();
        // The list still contains the completed task, since the room hasn't confirmed it yet.
        me.petController?.CheerForTask(areAllDone: listMyActiveTasks.Count <= 1);
    }

    /// <summary>Returns the step that follows a task; null if it is the last one. Despite their name, the sub-tasks of a task are the steps after it.</summary>
    static RoomTask? FindNextStep(RoomTask done, List<RoomTask> tasks) => done.HasSubTasks ? tasks.Find(task => task.Id == done.SubTasks[0]) : null;

    /// <summary>Called when a mini-game closes without a win.</summary>
    void OnMiniTaskClosed() => PlaySadClip();

    static void PlaySadClip() => (Game.GetMyClassicFigure() as PlayerController)?.PlayerVoiceController.PlayRandomSadClip();
}
