using System.Globalization;
using QZ_MiniTasks;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The list of the player's tasks, which looks like a notepad. It can also show them on a small map.</summary>
public sealed class InGameTaskList : Component
{
    const float kRowHeight = 40, kBaseHeight = 150, kFoldTime = 0.25f, kFoldedX = -545;
    const int kMinRows = 2;

    /// <summary>Height of the list while it shows the map and no repairs.</summary>
    const float kMapHeight = 500;

    [Field] Label HeaderText = null!, mAdvice = null!;
    [Field] Template TaskDetailHolder = null!;
    [Field] Button ExpandButton = null!, mFold = null!;
    [Field] Node ExpandArrow = null!, mFoldArrow = null!, TaskListParent = null!, mHorns = null!;
    [Field] Panel mHead = null!;
    [Field] Button ObjectiveModeButton = null!, MapModeButton = null!;
    [Field] PadMap mMapView = null!;

    readonly List<InGameTaskHolder> TaskDetailList = [];
    float mUnfoldedX, mMapY;

    /// <summary>True while the list shows only one task besides repairs.</summary>
    bool isCollapsed;

    /// <summary>True while the list is slid out of the screen, except for the buttons at its side.</summary>
    bool mIsFolded;

    /// <summary>True if the tasks are shown on the map. Kept outside the list, for players who rejoin the match.</summary>
    static bool isShowMapObjective
    {
        get => GameManager.GetInstance().ProfileManager.isShowMapObjective;
        set => GameManager.GetInstance().ProfileManager.isShowMapObjective = value;
    }

    /// <summary>The task list of the running match; null if there is none.</summary>
    public static InGameTaskList? Shown { get; private set; }

    /// <summary>True to hide the list while the player runs through a maze, where there are no tasks.</summary>
    public bool IsHidden { get; set; }

    /// <summary>Position of the button that shows the map. The large map shrinks towards this point when the player first closes the map.</summary>
    public Vector2 MapButtonPosition => MapModeButton.Node.WorldPosition;

    /// <summary>Id of the task that is being completed automatically for a ghost; empty if there is none. The list shows it even when collapsed.</summary>
    public string AutoCompleteCurrentTaskID
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowRows();
        }
    } = "";

    protected override void OnCreated()
    {
        mUnfoldedX = Rect.Position.X;
        mMapY = mMapView.Rect.Position.Y;
        ExpandButton.Tapped += OnExpandButtonTapped;
        mFold.Tapped += TaskCloseButtonOntap;
        ObjectiveModeButton.Tapped += () => OnObjectiveModeButtonTap(map: false);
        MapModeButton.Tapped += () => OnObjectiveModeButtonTap(map: true);
    }

    protected override void OnEnabled() => Shown = this;

    /// <summary>Hides the list in a maze, and while it would cover another screen, such as the cameras.</summary>
    protected override void OnFrame() =>
        ShowTaskInMiniMapOrTextFormat(!IsHidden && GameManager.GetInstance().PlayerCanvasMode != PlayerCanvasMode.InCam_AdminUI_Emergency);

    /// <summary>Despite its name, shows or hides the whole list.</summary>
    void ShowTaskInMiniMapOrTextFormat(bool shouldShowTasks) => Node.Scale = shouldShowTasks ? Vector2.One : Vector2.Zero;

    protected override void OnDisabled()
    {
        if (Shown == this) Shown = null;
    }

    /// <param name="fixes">Repairs. They are listed above the tasks.</param>
    /// <param name="header">The title. "{0}" is replaced by the numbers of completed and of all tasks.</param>
    /// <param name="hasHorns">Whether the list of a hunter has horns. False for cops and on the island.</param>
    /// <param name="advice">Text for players without tasks.</param>
    public void Show(List<RoomTask> tasks, List<RoomTask> fixes, bool isImposter, string header, bool hasHorns = true, string advice = "")
    {
        mAdvice.Text = advice;
        RemoveOldTask(kept: [.. tasks, .. fixes]);
        foreach (var task in tasks) InitializeTask(task);
        foreach (var fix in fixes) InitializeSabotage(fix);
        InitColor(isImposter, hasHorns);
        TaskListHeader(header);
        ShowRows();
    }

    public InGameTaskHolder? GetTaskHolderByID(string id) => TaskDetailList.Find(row => row.id == id);

    void InitColor(bool isImposter, bool hasHorns)
    {
        mHorns.Active = isImposter && hasHorns;
        mHead.Style = isImposter ? "danger" : "good";
    }

    void InitializeTask(RoomTask task)
    {
        var row = GetTaskHolderByID(task.Id) ?? AddRow(task.Id, isSabotage: false);
        // Only tasks of the island need items. Their description tells how many have been collected.
        string description = task.ItemsNeeded > 0 ? task.GetLocalizedTaskDescriptionForSIL() : task.GetLocalizedTaskDescription();
        row.SetTaskAndRoom(task.GetLocalizedTaskRoomName(), description, timerLeft: "");
        if (task.IsDone) row.SetDone();
    }

    /// <summary>Adds a repair at the top. A list that was folded away comes back, since repairs are urgent.</summary>
    void InitializeSabotage(RoomTask task)
    {
        if (GetTaskHolderByID(task.Id) is not null) return;
        AddRow(task.Id, isSabotage: true).Node.Index = 0;
        if (!mIsFolded) return;
        mIsFolded = false;
        SlideToPlace();
    }

    InGameTaskHolder AddRow(string id, bool isSabotage)
    {
        var row = TaskDetailHolder.Make(TaskListParent).Get<InGameTaskHolder>()!;
        row.InitTaskUI(id, isSabotage);
        TaskDetailList.Add(row);
        return row;
    }

    public void RemoveAllTask() => RemoveOldTask(kept: []);

    void RemoveOldTask(List<RoomTask> kept)
    {
        var outdated = TaskDetailList.FindAll(row => !kept.Exists(task => task.Id == row.id));
        foreach (var row in outdated)
        {
            TaskDetailList.Remove(row);
            row.Node.Destroy();
        }
    }

    void TaskListHeader(string header) => HeaderText.Text = string.Format(CultureInfo.InvariantCulture, header, TaskListCount());

    /// <summary>Numbers of completed and of all tasks, as text. Repairs don't count.</summary>
    string TaskListCount()
    {
        var mine = TaskDetailList.FindAll(row => !row.isSabotage);
        return $" ({mine.Count(row => row.isDone)}/{mine.Count})";
    }

    /// <summary>The only task that a collapsed list shows: the one that is being completed automatically, or else the next one.</summary>
    InGameTaskHolder? TaskShown => GetTaskHolderByID(AutoCompleteCurrentTaskID) ?? TaskDetailList.Find(row => row is { isDone: false, isSabotage: false });

    /// <summary>Shows the rows for the current view. Repairs are always visible, even above the map, since nobody may miss them.</summary>
    void ShowRows()
    {
        var shown = TaskShown;
        foreach (var row in TaskDetailList)
        {
            bool isListed = !isCollapsed || row == shown;
            row.Node.Active = row.isSabotage || (isListed && !isShowMapObjective);
        }
        ExpandArrow.Angle = isCollapsed ? 0 : 180;
        ExpandButton.Node.Active = TaskDetailList.Count > 1 && !isShowMapObjective;
        mAdvice.Node.Active = TaskDetailList.Count == 0 && !isShowMapObjective;
        mMapView.Node.Active = isShowMapObjective;
        ObjectiveModeButton.Style = isShowMapObjective ? "quiet" : "secondary";
        MapModeButton.Style = isShowMapObjective ? "secondary" : "quiet";
        SetHeightForTaskBar();
    }

    void SetHeightForTaskBar()
    {
        int rows = TaskDetailList.Count(row => row.Node.Active);
        float heightOfMap = kMapHeight + kRowHeight * rows;
        float heightOfList = kBaseHeight + kRowHeight * Math.Max(kMinRows, rows);
        Rect.Size = new(Rect.Size.X, isShowMapObjective ? heightOfMap : heightOfList);
        mMapView.Rect.Position = mMapView.Rect.Position with { Y = mMapY - kRowHeight * rows };
    }

    /// <summary>Shows the tasks on a small map, or as a list.</summary>
    public void ShowView(bool map)
    {
        isShowMapObjective = map;
        ShowRows();
    }

    void OnObjectiveModeButtonTap(bool map)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ShowView(map);
    }

    void OnExpandButtonTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        isCollapsed = !isCollapsed;
        ShowRows();
    }

    void TaskCloseButtonOntap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        mIsFolded = !mIsFolded;
        SlideToPlace();
    }

    void SlideToPlace()
    {
        Rect.SlideTo(mIsFolded ? kFoldedX : mUnfoldedX, y: null, kFoldTime);
        mFoldArrow.Angle = mIsFolded ? 90 : -90;
    }
}
