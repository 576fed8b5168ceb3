using System.Globalization;
using QZ_MiniTasks;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>The notepad with my tasks.</summary>
public sealed class InGameTaskList : Component
{
    const float kRow = 40, kWithoutRows = 150, kFolds = 0.25f, kFoldedTo = -545;
    const int kFewest = 2;

    /// <summary>As high as the plan is with its margins.</summary>
    const float kPlan = 500;

    [Field] Label HeaderText = null!, mAdvice = null!;
    [Field] Template TaskDetailHolder = null!;
    [Field] Button ExpandButton = null!, mFold = null!;
    [Field] Node ExpandArrow = null!, mFoldArrow = null!, TaskListParent = null!, mHorns = null!;
    [Field] Panel mHead = null!;
    [Field] Button ObjectiveModeButton = null!, MapModeButton = null!;
    [Field] PadMap mMapView = null!;

    readonly List<InGameTaskHolder> TaskDetailList = [];
    float mRestX, mPlanHangs;
    bool isCollapsed, mIsFolded;

    /// <summary>Who comes back into the match finds what he had chosen.</summary>
    static bool isShowMapObjective
    {
        get => GameManager.GetInstance().ProfileManager.isShowMapObjective;
        set => GameManager.GetInstance().ProfileManager.isShowMapObjective = value;
    }

    /// <summary>The notepad that lies over the match.</summary>
    public static InGameTaskList? Shown { get; private set; }

    /// <summary>Who runs through a maze has nothing else to do.</summary>
    public bool IsPutAway { get; set; }

    /// <summary>Where the map goes when it is closed.</summary>
    public Vector2 PlaceOfMap => MapModeButton.Node.WorldPosition;

    /// <summary>It is done by the house just now, so it is the one to see.</summary>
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
        (mRestX, mPlanHangs) = (Rect.Position.X, mMapView.Rect.Position.Y);
        ExpandButton.Tapped += OnExpandButtonTapped;
        mFold.Tapped += TaskCloseButtonOntap;
        ObjectiveModeButton.Tapped += () => OnObjectiveModeButtonTap(false);
        MapModeButton.Tapped += () => OnObjectiveModeButtonTap(true);
    }

    protected override void OnEnabled() => Shown = this;

    /// <summary>It would lie over what the cameras show.</summary>
    protected override void OnFrame() =>
        ShowTaskInMiniMapOrTextFormat(!IsPutAway && GameManager.GetInstance().PlayerCanvasMode != PlayerCanvasMode.InCam_AdminUI_Emergency);

    void ShowTaskInMiniMapOrTextFormat(bool shouldShowTasks) => Node.Scale = shouldShowTasks ? Vector2.One : Vector2.Zero;

    protected override void OnDisabled()
    {
        if (Shown == this) Shown = null;
    }

    /// <param name="header">What all of it is for; "{0}" stands for how much is done.</param>
    /// <param name="hasHorns">Guards are no devils.</param>
    /// <param name="advice">What stands on the paper of somebody without tasks.</param>
    public void Show(List<RoomTask> tasks, List<RoomTask> fixes, bool isImposter, string header, bool hasHorns = true, string advice = "")
    {
        mAdvice.Text = advice;
        RemoveOldTask([.. tasks, .. fixes]);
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
        row.SetTaskAndRoom(task.GetLocalizedTaskRoomName(),
            task.ItemsNeeded > 0 ? task.GetLocalizedTaskDescriptionForSIL() : task.GetLocalizedTaskDescription(), "");
        if (task.IsDone) row.SetDone();
    }

    /// <summary>More urgent than anything else: a notepad that was put aside comes out again.</summary>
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

    public void RemoveAllTask() => RemoveOldTask([]);

    void RemoveOldTask(List<RoomTask> tasks)
    {
        foreach (var row in TaskDetailList.FindAll(row => !tasks.Exists(task => task.Id == row.id)))
        {
            TaskDetailList.Remove(row);
            row.Node.Destroy();
        }
    }

    void TaskListHeader(string header) => HeaderText.Text = string.Format(CultureInfo.InvariantCulture, header, TaskListCount());

    /// <summary>How much is done of what there was to do; repairs don't count.</summary>
    string TaskListCount()
    {
        var mine = TaskDetailList.FindAll(row => !row.isSabotage);
        return $" ({mine.Count(row => row.isDone)}/{mine.Count})";
    }

    /// <summary>The one to see when there is room for no more: what the house does, or what is next.</summary>
    InGameTaskHolder? TaskShown => GetTaskHolderByID(AutoCompleteCurrentTaskID) ?? TaskDetailList.Find(row => row is { isDone: false, isSabotage: false });

    /// <summary>Collapsed it shows that one, and all repairs; these also stand above the plan: nobody shall lose by what he was not told.</summary>
    void ShowRows()
    {
        var shown = TaskShown;
        foreach (var row in TaskDetailList) row.Node.Active = row.isSabotage || (!isShowMapObjective && (!isCollapsed || row == shown));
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
        Rect.Size = new(Rect.Size.X, isShowMapObjective ? kPlan + kRow * rows : kWithoutRows + kRow * Math.Max(kFewest, rows));
        mMapView.Rect.Position = mMapView.Rect.Position with { Y = mPlanHangs - kRow * rows };
    }

    /// <summary>As a list, or as signs on a little plan.</summary>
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
        Rect.SlideTo(mIsFolded ? kFoldedTo : mRestX, null, kFolds);
        mFoldArrow.Angle = mIsFolded ? 90 : -90;
    }
}
