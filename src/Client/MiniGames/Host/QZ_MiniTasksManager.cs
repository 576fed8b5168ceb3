using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ_MiniTasks;

/// <summary>Opens and closes the mini-games, one at a time.</summary>
public sealed class QZ_MiniTasksManager : Component
{
    const float kOpenTime = 0.25f, kWinCloseTime = 0.2f, kCloseTime = 0.25f, kBannerSlideTime = 0.25f, kBannerStayTime = 0.5f, kBannerFadeTime = 0.5f;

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
    /// <summary>Position of an open panel.</summary>
    Vector2 mInitailPos;
    Color mTaskCompletedTextColor;
    Tween? mSlide, mBannerTween;
    Node? mClosingPanel;
    bool mIsExiting;

    public static QZ_MiniTasksManager? mInstance { get; private set; }

    public QZMiniTasks mCurrentActiveMiniTask { get; private set; } = QZMiniTasks.eNone;
    public QZMiniTaskLinker? mQZCurrentMiniTaskDetail { get; private set; }
    public bool CanCloseGameUI { get; private set; }

    /// <summary>Called with true before a panel covers the match, and with false when the player can go on. Until then their figure stands still.</summary>
    public Action<bool>? Covered { get; set; }

    /// <summary>Called with the location id when a panel has opened.</summary>
    public Action<string?>? OnMiniTaskStarted { get; set; }

    /// <summary>Called when a mini-game closes without a win.</summary>
    public Action? OnMiniTaskClosed { get; set; }
    public Action? OnMiniTaskCompleted { get; set; }

    /// <summary>Term of the instructions below the panel.</summary>
    public string Help { set => mHelp.Text = Texts.Find(value) ?? ""; }

    /// <summary>Text below the success message: how many steps of the task are done, and where to go next.</summary>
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

    /// <summary>Returns the mini-game for a kind of task. If there are two, the location decides which one, or chance if the location is unknown.</summary>
    QZMiniTaskLinker? FindLinker(QZMiniTasks task, string? locationId)
    {
        var known = mMiniTaskLinks.FindAll(link => link.TaskID == task);
        if (known.Count < 2) return known.FirstOrDefault();
        bool isPlaceKnown = Enum.TryParse<QZ_MiniTaskLocationId>(locationId, out var place) && (int)place < known.Count;
        return known[isPlaceKnown ? (int)place : App.Random.Next(known.Count)];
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
        panel.Position = ClosedPosition(panel);
        panel.Active = true;
        mSlide = panel.MoveTo(x: null, mInitailPos.Y, kOpenTime).OnEnd(() =>
        {
            mCommonUIHolder.Active = true;
            mCloseGameButton.Interactable = true;
            CanCloseGameUI = true;
            Safely.Call(OnMiniTaskStarted, locationId);
        });
    }

    /// <summary>Ends the open mini-game as won, and closes its panel after a delay in seconds. Does nothing if it is already closing.</summary>
    public void EndMiniTask(float delay)
    {
        if (mCurrentActiveMiniTask == QZMiniTasks.eNone || mIsExiting) return;
        mCloseGameButton.Interactable = false;
        mTaskCompletedText.Text = Texts.Find(mQZCurrentMiniTaskDetail!.CompletedText) ?? mQZCurrentMiniTaskDetail.CompletedText;
        // Exit calls OnMiniTaskCompleted, whose handlers may set a new text.
        Step = "";
        Exit(isTaskComplete: true, delay);
    }

    public void OnCloseTaskBtnClicked()
    {
        if (!CanCloseGameUI) return;
        if (mQZCurrentMiniTaskDetail is { isSabotage: false }) QZGameAnalyticsDataHandler.Instance.MiniGamesAbandonedCount++;
        Exit(isTaskComplete: false, delay: 0);
    }

    /// <summary>Shows a sign while a hunter is near, since the panel hides the match. Plays a sound when the sign appears.</summary>
    public void WarnOfHunter(bool isNear)
    {
        if (isNear == mHunterMark.Node.Active) return;
        if (isNear)
        {
            PetController.ShowFlashing(mHunterMark);
            Sounds.PlayAudioClip("Ping_Alarm");
        }
        else
        {
            Tween.StopAll(mHunterMark.Node);
            mHunterMark.Node.Active = false;
        }
    }

    /// <summary>Closes the mini-game without a result, even while its panel is still opening.</summary>
    public void ForceCloseTheMiniTask()
    {
        if (!mIsExiting) Exit(isTaskComplete: false, delay: 0);
    }

    public void ForceCloseSabotageTasks()
    {
        if (mQZCurrentMiniTaskDetail is { isSabotage: true }) ForceCloseTheMiniTask();
    }

    /// <summary>Removes the panel and the success message at once, e.g. for a meeting, a death or the end of the match.</summary>
    public void Clear()
    {
        ForceCloseTheMiniTask();
        EndSlide();
        mBannerTween?.Stop();
        // A mini-game that was won is usually reset when the success message has faded. The message was stopped above, so the reset has to happen here.
        if (mCurrentActiveMiniTask != QZMiniTasks.eNone) Reset();
    }

    public void PlayWrongInputSoundClip() => Sounds.PlayAudioClip(mWrongInputClip);

    public void PlayAudioClipFor(QZCommonSounds clipfor)
    {
        var isSabotage = mQZCurrentMiniTaskDetail is { isSabotage: true };
        var clip = clipfor switch
        {
            QZCommonSounds.eWrongInputClip when isSabotage => mSabotageWrongClip,
            QZCommonSounds.eWrongInputClip => mWrongInputClip,
            QZCommonSounds.eItemPickUpClip => mItemPickUpClip,
            QZCommonSounds.eItemPlaceClip => mItemPlaceClip,
            QZCommonSounds.eButtonPressClip => mButtonPressClip,
            QZCommonSounds.eTaskCompleteClip when isSabotage => mSabotageCompleteClip,
            QZCommonSounds.eTaskCompleteClip when CurrentMap == GameMap.MANSION => mTaskCompleteClip,
            _ => mTaskCompleteClipV2,
        };
        Sounds.PlayAudioClip(clip);
    }

    /// <summary>Picks some of the numbers at random, each at most once. The result is in random order.</summary>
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

    /// <summary>Limits the position of a dragged item to the screen, less these margins in canvas units.</summary>
    public static Vector2 GetDragPositionWithBoundaryRestriction(
        Vector2 currentPos, float xMinDragOffset, float xMaxDragOffset, float yMinDragOffset, float yMaxDragOffset)
    {
        var min = new Vector2(xMinDragOffset, yMinDragOffset);
        var max = Engine.Screen.Size - new Vector2(xMaxDragOffset, yMaxDragOffset);
        return Vector2.Max(min, Vector2.Min(currentPos, max));
    }

    /// <summary>Starts the alarm if a sabotage is active during a match; else stops it.</summary>
    public void CheckAndPlaySabotageActiveClip()
    {
        var data = GameManager.GetInstance().GameData;
        if (data.GetActiveSabotageId() is null || data.Game?.GameStatus != GameStatus.IN_PROGRESS)
        {
            Sounds.StopAudioClip(QZ_AudioSourceFor.eSabotage);
            return;
        }
        var alarm = CurrentMap == GameMap.MANSION ? m_sabotageActivatedClipMansion : m_sabotageActivatedClipPrison;
        Sounds.PlaySabotageRelatedAudio(alarm, shouldLoop: true);
    }

    /// <summary>Loads the panels for the player's tasks and the map's sabotages, so that they open without delay. Removes the panels of other maps.</summary>
    async Task LoadPanels()
    {
        var data = GameManager.GetInstance().GameData;
        if (data.Game is null) return;
        var map = data.Map;
        RemovePanelsOfOtherMaps(map);
        var myTasks = (MatchFamilies.Current?.MyTasks ?? []).Select(task => (QZMiniTasks)task.GameType).ToHashSet();
        var needed = mMiniTaskLinks.FindAll(link => link.GameMap == map && (link.isSabotage || myTasks.Contains(link.TaskID)));
        foreach (var link in needed) await LoadPanel(link);
    }

    void RemovePanelsOfOtherMaps(GameMap map)
    {
        foreach (var link in mMiniTaskLinks)
        {
            if (link.GameMap == map || link.TaskParentObject is null) continue;
            link.TaskParentObject.Destroy();
            link.TaskParentObject = null;
        }
    }

    /// <summary>Loads the panel of a mini-game, unless it exists or is being loaded already.</summary>
    async Task LoadPanel(QZMiniTaskLinker link)
    {
        if (link.TaskParentObject is not null || link.TaskAssetAddress == "" || mLoading.Contains(link)) return;
        mLoading.Add(link);
        var template = await Content.Load<Template>(link.TaskAssetAddress).For(this);
        mLoading.Remove(link);
        // The panel may have been opened, and so created, in the meantime.
        if (template is not null && link.TaskParentObject is null) Make(link, template);
    }

    /// <summary>Returns the panel of a mini-game, which is created now if it isn't loaded yet.</summary>
    Node? PanelOf(QZMiniTaskLinker linker)
    {
        if (linker.TaskParentObject is null && Content.Get<Template>(linker.TaskAssetAddress) is { } template) Make(linker, template);
        return linker.TaskParentObject;
    }

    void Make(QZMiniTaskLinker linker, Template template)
    {
        var panel = template.Make(Node);
        // The close button and the instructions are drawn above the panel.
        panel.Index = mCommonUIHolder.Index;
        if (panel.Get<FadeGroup>() is null) panel.Add<FadeGroup>();
        linker.TaskParentObject = panel;
    }

    /// <summary>Position of a closed panel: below that of an open one, by the panel's height.</summary>
    Vector2 ClosedPosition(Node panel) => mInitailPos with { Y = mInitailPos.Y - panel.Rect!.Size.Y };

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
        mClosingPanel = panel;
        mCloseGameButton.Interactable = false;
        CanCloseGameUI = false;
        // The panel may stay visible during the delay, but can't be used any more.
        panel.Get<FadeGroup>()!.Touchable = false;
        var closedPosition = ClosedPosition(panel);
        var closeTime = isTaskComplete ? kWinCloseTime : kCloseTime;
        mSlide = panel.MoveTo(x: null, closedPosition.Y, closeTime).After(delay).OnEnd(EndSlide);
        if (isTaskComplete) ShowBanner(closedPosition, delay);
        else Reset();
    }

    void EndSlide()
    {
        mSlide?.Stop();
        mSlide = null;
        if (mClosingPanel is null) return;
        mClosingPanel.Active = false;
        mClosingPanel = null;
        mCommonUIHolder.Active = false;
    }

    void ShowBanner(Vector2 from, float delay)
    {
        mTaskCompletedGO.Position = from;
        mTaskCompletedText.Color = mTaskCompletedTextColor with { A = 1 };
        mTaskCompletedGO.Get<FadeGroup>()!.Alpha = 1;
        mBannerTween = mTaskCompletedGO.MoveTo(x: null, mInitailPos.Y, kBannerSlideTime).After(delay).OnStart(OnBannerAppears).OnEnd(FadeOutBanner);
    }

    void OnBannerAppears()
    {
        mTaskCompletedGO.Active = true;
        if (ClassicScene.ISShowingGameEndScreen()) return;
        Sounds.StopAllSFXAudio();
        PlayAudioClipFor(QZCommonSounds.eTaskCompleteClip);
    }

    void FadeOutBanner()
    {
        var fade = mTaskCompletedGO.Get<FadeGroup>()!;
        mBannerTween = fade.FadeTo(0, kBannerFadeTime).After(kBannerStayTime).OnEnd(Reset);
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
