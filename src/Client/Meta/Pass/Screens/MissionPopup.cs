using Client;
using QZ_MiniTasks;
using VelMora.Core;

namespace Quorrels.UI.Screens;

/// <summary>The missions on the screen of the season pass: those of today, and of each stage.</summary>
public sealed class MissionPopup : Component, IListSource
{
    const float kRowHeight = 285;
    /// <summary>Seconds between two attempts to fetch the next missions.</summary>
    const float kRefreshInterval = 2;
    const int kNumberOfTilesInARow = 3;

    [Field] TabGroup m_tabGroup = null!;
    [Field] ScrollList m_MissionView = null!;
    [Field] Template m_settingRowTemplate = null!;
    [Field] Node m_eventTimerParent = null!;
    [Field] Label m_timerInfo = null!;
    [Field] Label m_countDownTxt = null!;
    [Field] Node m_noState = null!;

    /// <summary>Ids of the missions whose reward is being claimed. A second tap is ignored.</summary>
    readonly HashSet<string> mClaiming = [];

    PumblePassScreen mScreen = null!;
    BattlePass? mPass;
    List<IMission> missionItems = [];
    int currentIndex;

    /// <summary>When there will be new missions, in seconds of the server's clock; 0 if none are expected.</summary>
    long nextStageTime;
    bool mIsRefreshing;

    IReadOnlyList<BattlePassStageInfo> stageMissionInfo => mPass!.Data.BattlePassStages;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    /// <summary>Arranges two golden and four free missions so that each row ends with a golden one. Returns other lists unchanged.</summary>
    public static List<IMission> RearrangeMissions(List<IMission> missions)
    {
        var golden = missions.FindAll(mission => mission.IsGolden);
        if (missions.Count != 6 || golden.Count != 2) return missions;
        var free = missions.FindAll(mission => !mission.IsGolden);
        return [free[0], free[1], golden[0], free[2], free[3], golden[1]];
    }

    protected override void OnCreated()
    {
        foreach (var tab in m_tabGroup.Node.GetAllBelow<TabButton>())
        {
            tab.InitTab(m_tabGroup);
            m_tabGroup.Subscribe(tab);
        }
        m_tabGroup.Init(OnTabChanged);
    }

    protected override void OnEnabled()
    {
        Schedule(SetResetCounter, after: 0, every: 1);
        if (mPass != null) SelectTab(currentIndex);
    }

    protected override void OnDisabled() => Unschedule(SetResetCounter);

    public void Show(PumblePassScreen screen, BattlePass pass)
    {
        bool isFirst = mPass == null;
        mScreen = screen;
        mPass = pass;
        if (isFirst) currentIndex = FindFirstTab();
        if (Node.IsActive) SelectTab(currentIndex);
    }

    /// <summary>Index of the first tab with a reward to claim, or else with an unfinished free mission.</summary>
    int FindFirstTab()
    {
        var tabs = Enumerable.Range(0, stageMissionInfo.Count + 1).ToList();
        int claimable = tabs.FindIndex(CanClaimOn);
        return claimable >= 0 ? claimable : Math.Max(0, tabs.FindIndex(HasOpenMissions));
    }

    bool HasOpenMissions(int index) => StageButtonUnlocked(index)
        && Passes.Missions.Exists(mission => mission is { isRewarded: false, IsGolden: false } && mission.tags.Contains(TagOf(index)));

    public async Task ClaimMission(IMission mission)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        bool isFirstTap = mClaiming.Add(mission.id);
        if (!isFirstTap) return;
        try
        {
            var response = await Passes.ClaimBattlePassMissionReward(mission).For(this);
            if (response.IsPaid)
            {
                QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
                await mScreen.RefreshData();
                // If the reward has brought a new level of the pass, it is announced.
                BattlePassRewardPopup.WhenDue()?.Invoke();
            }
            else ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("CLAIM FAILED"));
        }
        finally
        {
            mClaiming.Remove(mission.id);
        }
    }

    public int GetNumberOfCells(ScrollList list) => (missionItems.Count + kNumberOfTilesInARow - 1) / kNumberOfTilesInARow;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (MissionHorizontalRow)list.GetCell(m_settingRowTemplate);
        row.SetRowData(this, [.. missionItems.Skip(dataIndex * kNumberOfTilesInARow).Take(kNumberOfTilesInARow)], isDaily: currentIndex == 0);
        return row;
    }

    /// <summary>Opens a tab. If the tab is already open, its missions are shown anew.</summary>
    void SelectTab(int index)
    {
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(index);
    }

    void OnTabChanged(int tabIndex, Node? tabScreen)
    {
        if (mPass == null) return;
        bool isNew = tabIndex != currentIndex;
        if (isNew) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        currentIndex = tabIndex;
        SetMissionTypeInfo();
        SetMissionNotification();
        SetMissionItemOfType(tabIndex, scrollsToTop: isNew).Forget();
    }

    void SetMissionTypeInfo()
    {
        foreach (var (i, tab) in m_tabGroup.GetTabButtonList().Index())
        {
            tab.Node.Active = i <= stageMissionInfo.Count;
            tab.EnableInteract(StageButtonUnlocked(i));
            tab.SetTabText(TitleOf(i).ToUpperInvariant());
        }
    }

    string TitleOf(int index)
    {
        if (index == 0) return ScriptLocalization.Get("Daily Missions");
        int stage = stageMissionInfo.ElementAtOrDefault(index - 1)?.Stage ?? index;
        return ScriptLocalization.Format("Stage {0}", stage);
    }

    /// <summary>Marks the tabs on which a reward can be claimed.</summary>
    void SetMissionNotification()
    {
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++) m_tabGroup.SetTabNotificationBadge(i, CanClaimOn(i));
    }

    bool CanClaimOn(int index) => StageButtonUnlocked(index) && Passes.IsMissionAvailableToClaim(TagOf(index));

    async Task SetMissionItemOfType(int index, bool scrollsToTop)
    {
        var missions = index == 0
            ? Passes.FetchBattlePassMissions(BattlePassMissionType.DAILY, fetchCached: true)
            : Passes.FetchBattlePassStageMissions(TagOf(index), fetchCached: true);
        var found = await missions.For(this) ?? [];
        // The player may have opened another tab in the meantime.
        if (index != currentIndex) return;
        missionItems = RearrangeMissions(found);
        m_noState.Active = missionItems.Count == 0;
        nextStageTime = index == 0 ? GeDailyMissionExprireTime(missionItems.FirstOrDefault()) : GetNextStageExprireTime();
        m_timerInfo.Text = ScriptLocalization.Get(index == 0 ? "NEW MISSIONS IN:" : "NEXT STAGE MISSIONS IN:");
        m_MissionView.Source = this;
        m_MissionView.Reload(factor: scrollsToTop ? 0 : null);
        SetResetCounter();
    }

    /// <summary>Whether a tab can be opened. The tab of the daily missions always can.</summary>
    bool StageButtonUnlocked(int index) => index == 0 || stageMissionInfo.ElementAtOrDefault(index - 1) is { IsUnlocked: true };

    static long GeDailyMissionExprireTime(IMission? mission) => mission?.expiryTimeStamp ?? 0;
    long GetNextStageExprireTime() => stageMissionInfo.FirstOrDefault(stage => !stage.IsUnlocked)?.StartTime ?? 0;

    string TagOf(int index)
    {
        // Golden daily missions have this tag, too.
        if (index == 0) return BattlePassMissionHandler.DAILY_FREE;
        return stageMissionInfo.ElementAtOrDefault(index - 1)?.Tag ?? "";
    }

    /// <summary>Shows the time left until there are new missions. Once it is over, fetches them.</summary>
    void SetResetCounter()
    {
        long left = nextStageTime - VLSDKManager.ServerTimestamp;
        m_eventTimerParent.Active = left > 0;
        if (left > 0) m_countDownTxt.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(left), requiredSectionCount: 3).Trim();
        else if (nextStageTime > 0 && !mIsRefreshing) RefreshMissions().Forget();
    }

    /// <summary>Fetches the missions again, since new ones are due.</summary>
    async Task RefreshMissions()
    {
        mIsRefreshing = true;
        await mScreen.RefreshData().For(this);
        await Clock.Delay(kRefreshInterval).For(this);
        mIsRefreshing = false;
    }
}
