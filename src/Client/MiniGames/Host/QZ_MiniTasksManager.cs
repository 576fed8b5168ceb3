using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ_MiniTasks;

/// <summary>Opens and closes the mini-games of a match, one at a time.</summary>
public sealed class QZ_MiniTasksManager : Component
{
    const float kOpen = 0.25f, kLeaveWon = 0.2f, kLeave = 0.25f, kBanner = 0.25f, kBannerStays = 0.5f, kBannerFades = 0.5f;

    [Field] List<QZMiniTaskLinker> mMiniTaskLinks = [];
    [Field] Node mInitailPosRef = null!;
    [Field] Node mTapAvoider = null!;
    [Field] Node mCommonUIHolder = null!;
    [Field] Button mCloseGameButton = null!;
    [Field] Image mHunterMark = null!;
    [Field] Node mTaskCompletedGO = null!;
    [Field] Label mTaskCompletedText = null!, mTaskStep = null!, mHelp = null!;
    [Field]
    Sound mTaskCompleteClip = null!, mTaskCompleteClipV2 = null!, mWrongInputClip = null!, mItemPickUpClip = null!, mItemPlaceClip = null!,
        mButtonPressClip = null!;
    [Field] Sound mSabotageCompleteClip = null!, mSabotageWrongClip = null!, mMiniTaskOpenClip = null!, mMiniTaskCloseClip = null!;
    [Field] Sound m_sabotageActivatedClipMansion = null!, m_sabotageActivatedClipPrison = null!;

    readonly HashSet<QZMiniTaskLinker> mLoading = [];
    Vector2 mInitailPos;
    Color mTaskCompletedTextColor;
    Tween? mSlide, mBannerSlide;
    Node? mLeaving;
    bool mIsExiting;

    public static QZ_MiniTasksManager? mInstance { get; private set; }

    public QZMiniTasks mCurrentActiveMiniTask { get; private set; } = QZMiniTasks.eNone;
    public QZMiniTaskLinker? mQZCurrentMiniTaskDetail { get; private set; }
    public bool CanCloseGameUI { get; private set; }

    /// <summary>A panel is about to cover the match, or has left it: its sticks rest meanwhile.</summary>
    public Action<bool>? Covered { get; set; }

    public Action<string?>? OnMiniTaskStarted { get; set; }
    public Action? OnMiniTaskClosed { get; set; }
    public Action? OnMiniTaskCompleted { get; set; }

    /// <summary>Term of the line below the panel that says what is to be done now.</summary>
    public string Help { set => mHelp.Text = Texts.Find(value) ?? ""; }

    /// <summary>What the applause adds: how much there is still to do.</summary>
    public string Step { set => mTaskStep.Text = value; }

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;
    static GameMap CurrentMap => GameManager.GetInstance().GameData.Map;

    protected override void OnCreated()
    {
        mInstance = this;
        mCloseGameButton.Tapped += OnCloseTaskBtnClicked;
        mTaskCompletedTextColor = mTaskCompletedText.Color;
        mInitailPos = mInitailPosRef.Position;
        LoadMiniTasks();
    }

    protected override void OnDestroyed()
    {
        if (mInstance == this) mInstance = null;
    }

    public void LoadMiniTasks() => LoadPanels().Forget();
    public void ReLoadMiniTasks() => LoadMiniTasks();

    /// <summary>Some kinds have two games: what stands there decides which one is played, and away from a map chance.</summary>
    QZMiniTaskLinker? FindLinker(QZMiniTasks task, string? locationId)
    {
        var known = mMiniTaskLinks.FindAll(link => link.TaskID == task);
        if (known.Count < 2) return known.FirstOrDefault();
        return Enum.TryParse<QZ_MiniTaskLocationId>(locationId, out var place) && (int)place < known.Count ? known[(int)place]
            : known[App.Random.Next(known.Count)];
    }

    public void StartMiniTask(QZMiniTasks task, string? locationId)
    {
        if (mCurrentActiveMiniTask != QZMiniTasks.eNone) return;
        if (FindLinker(task, locationId) is not { } linker || PanelOf(linker) is not { } panel)
        {
            Log.Write($"no mini-game plays {task}");
            return;
        }
        EndSlide();
        mTapAvoider.Active = true;
        Sounds.PlayAudioClip(mMiniTaskOpenClip);
        mCurrentActiveMiniTask = task;
        mQZCurrentMiniTaskDetail = linker;
        mIsExiting = false;
        mCommonUIHolder.Active = false;
        mHelp.Node.Parent!.Active = linker.Help.Length > 0;
        Help = linker.Help;
        mCloseGameButton.Node.Active = true;
        Safely.Call(Covered, true);

        panel.Get<FadeGroup>()!.Touchable = true;
        panel.Position = Below(panel);
        panel.Active = true;
        mSlide = panel.MoveTo(null, mInitailPos.Y, kOpen).OnEnd(() =>
        {
            mCommonUIHolder.Active = true;
            mCloseGameButton.Interactable = true;
            CanCloseGameUI = true;
            Safely.Call(OnMiniTaskStarted, locationId);
        });
    }

    /// <summary>The open mini-game is won. A second word of it while it leaves counts for nothing.</summary>
    public void EndMiniTask(float delay)
    {
        if (mCurrentActiveMiniTask == QZMiniTasks.eNone || mIsExiting) return;
        mCloseGameButton.Interactable = false;
        mTaskCompletedText.Text = Texts.Find(mQZCurrentMiniTaskDetail!.CompletedText) ?? mQZCurrentMiniTaskDetail.CompletedText;
        Step = "";
        Exit(true, delay);
    }

    public void OnCloseTaskBtnClicked()
    {
        if (!CanCloseGameUI) return;
        if (mQZCurrentMiniTaskDetail is { isSabotage: false }) QZGameAnalyticsDataHandler.Instance.MiniGamesAbandonedCount++;
        Exit(false, 0);
    }

    /// <summary>A panel covers my pet and whoever comes: a mark beside the way out tells of them, and can be heard.</summary>
    public void WarnOfHunter(bool isNear)
    {
        if (isNear == mHunterMark.Node.Active) return;
        if (isNear)
        {
            PetController.Flash(mHunterMark);
            Sounds.PlayAudioClip("Ping_Alarm");
        }
        else
        {
            Tween.StopAll(mHunterMark.Node);
            mHunterMark.Node.Active = false;
        }
    }

    /// <summary>Something more urgent happened, even while the panel still slides in.</summary>
    public void ForceCloseTheMiniTask()
    {
        if (!mIsExiting) Exit(false, 0);
    }

    public void ForceCloseSabotageTasks()
    {
        if (mQZCurrentMiniTaskDetail is { isSabotage: true }) ForceCloseTheMiniTask();
    }

    /// <summary>A meeting, a death or the match's end: nothing of a panel stays, not even its applause.</summary>
    public void Clear()
    {
        ForceCloseTheMiniTask();
        EndSlide();
        mBannerSlide?.Stop();
        if (mCurrentActiveMiniTask != QZMiniTasks.eNone) Reset();
    }

    public void PlayWrongInputSoundClip() => Sounds.PlayAudioClip(mWrongInputClip);

    public void PlayAudioClipFor(QZCommonSounds clipfor)
    {
        var isSabotage = mQZCurrentMiniTaskDetail is { isSabotage: true };
        Sounds.PlayAudioClip(clipfor switch
        {
            QZCommonSounds.eWrongInputClip => isSabotage ? mSabotageWrongClip : mWrongInputClip,
            QZCommonSounds.eItemPickUpClip => mItemPickUpClip,
            QZCommonSounds.eItemPlaceClip => mItemPlaceClip,
            QZCommonSounds.eButtonPressClip => mButtonPressClip,
            _ when isSabotage => mSabotageCompleteClip,
            _ => CurrentMap == GameMap.MANSION ? mTaskCompleteClip : mTaskCompleteClipV2,
        });
    }

    public static List<int> GenerateSequenceWithoutRepeation(IEnumerable<int> considerableNumbers, int requiredCount)
    {
        var pool = considerableNumbers.ToList();
        var drawn = new List<int>();
        for (var i = 0; i < requiredCount; i++)
        {
            var at = App.Random.Next(pool.Count);
            drawn.Add(pool[at]);
            pool.RemoveAt(at);
        }
        return drawn;
    }

    /// <summary>Keeps what is dragged on the screen, by these margins of the canvas.</summary>
    public static Vector2 GetDragPositionWithBoundaryRestriction(
        Vector2 currentPos, float xMinDragOffset, float xMaxDragOffset, float yMinDragOffset, float yMaxDragOffset)
    {
        var most = Engine.Screen.Size - new Vector2(xMaxDragOffset, yMaxDragOffset);
        return Vector2.Max(new(xMinDragOffset, yMinDragOffset), Vector2.Min(currentPos, most));
    }

    /// <summary>The alarm sounds as long as a sabotage is in effect.</summary>
    public void CheckAndPlaySabotageActiveClip()
    {
        var data = GameManager.GetInstance().GameData;
        if (data.GetActiveSabotageId() is null || data.Game?.GameStatus != GameStatus.IN_PROGRESS)
        {
            Sounds.StopAudioClip(QZ_AudioSourceFor.eSabotage);
            return;
        }
        Sounds.PlaySabotageRelatedAudio(CurrentMap == GameMap.MANSION ? m_sabotageActivatedClipMansion : m_sabotageActivatedClipPrison, true);
    }

    /// <summary>Whatever my tasks and the map's sabotages may need, so that it opens without a wait.</summary>
    async Task LoadPanels()
    {
        var data = GameManager.GetInstance().GameData;
        if (data.Game is null) return;
        var map = data.Map;
        foreach (var link in mMiniTaskLinks)
        {
            if (link.GameMap == map || link.TaskParentObject is null) continue;
            link.TaskParentObject.Destroy();
            link.TaskParentObject = null;
        }
        var kinds = (MatchFamilies.Current?.MyTasks ?? []).Select(task => (QZMiniTasks)task.GameType).ToHashSet();
        foreach (var link in mMiniTaskLinks.FindAll(link => link.GameMap == map && (link.isSabotage || kinds.Contains(link.TaskID))))
        {
            if (link.TaskParentObject is not null || link.TaskAssetAddress == "" || !mLoading.Add(link)) continue;
            var template = await Content.Load<Template>(link.TaskAssetAddress).For(this);
            mLoading.Remove(link);
            // it may have been needed, and made, in the meantime
            if (template is not null && link.TaskParentObject is null) Make(link, template);
        }
    }

    Node? PanelOf(QZMiniTaskLinker linker)
    {
        if (linker.TaskParentObject is null && Content.Get<Template>(linker.TaskAssetAddress) is { } template) Make(linker, template);
        return linker.TaskParentObject;
    }

    void Make(QZMiniTaskLinker linker, Template template)
    {
        var panel = template.Make(Node);
        panel.Index = mCommonUIHolder.Index;
        if (panel.Get<FadeGroup>() is null) panel.Add<FadeGroup>();
        linker.TaskParentObject = panel;
    }

    Vector2 Below(Node panel) => mInitailPos with { Y = mInitailPos.Y - panel.Rect!.Size.Y };

    void Exit(bool isTaskComplete, float delay)
    {
        if (mCurrentActiveMiniTask == QZMiniTasks.eNone) return;
        mIsExiting = true;
        var linker = mQZCurrentMiniTaskDetail!;
        var panel = linker.TaskParentObject!;
        if (isTaskComplete)
        {
            if (!linker.isSabotage) QZGameAnalyticsDataHandler.Instance.MiniGamesCompletedCount++;
            Safely.Call(OnMiniTaskCompleted);
        }
        else
        {
            Sounds.PlayAudioClip(mMiniTaskCloseClip);
            Safely.Call(OnMiniTaskClosed);
        }
        mSlide?.Stop();
        mLeaving = panel;
        mCloseGameButton.Interactable = false;
        CanCloseGameUI = false;
        // while it still shows its end, nothing more can be done in it
        panel.Get<FadeGroup>()!.Touchable = false;
        mSlide = panel.MoveTo(null, Below(panel).Y, isTaskComplete ? kLeaveWon : kLeave).After(delay).OnEnd(EndSlide);
        if (isTaskComplete) ShowBanner(Below(panel), delay);
        else Reset();
    }

    void EndSlide()
    {
        mSlide?.Stop();
        mSlide = null;
        if (mLeaving is null) return;
        mLeaving.Active = false;
        mLeaving = null;
        mCommonUIHolder.Active = false;
    }

    void ShowBanner(Vector2 from, float delay)
    {
        mTaskCompletedGO.Position = from;
        mTaskCompletedText.Color = mTaskCompletedTextColor with { A = 1 };
        var fade = mTaskCompletedGO.Get<FadeGroup>()!;
        fade.Alpha = 1;
        mBannerSlide = mTaskCompletedGO.MoveTo(null, mInitailPos.Y, kBanner).After(delay).OnStart(() =>
        {
            mTaskCompletedGO.Active = true;
            if (ClassicScene.ISShowingGameEndScreen()) return;
            Sounds.StopAllSFXAudio();
            PlayAudioClipFor(QZCommonSounds.eTaskCompleteClip);
        }).OnEnd(() => mBannerSlide = fade.FadeTo(0, kBannerFades).After(kBannerStays).OnEnd(Reset));
    }

    void Reset()
    {
        mCurrentActiveMiniTask = QZMiniTasks.eNone;
        mTaskCompletedGO.Active = false;
        mTapAvoider.Active = false;
        QZ_GamesMenu.Instance?.EnableDisableGamesMenu(true);
        mCloseGameButton.Node.Active = false;
        Safely.Call(Covered, false);
    }
}
