using System.Collections;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Shows the upgrades of a hero from level 1 to 10 along a railway track.</summary>
public sealed class HeroProgressionScreen : PopUp, IListSource
{
    const float kMajorSize = 450, kMinorSize = 250, kScrollTime = 0.5f, kScrollDelay = 0.5f;
    /// <summary>Speed of hills and clouds as a share of the track's speed.</summary>
    const float kHillSpeed = 0.3f, kCloudSpeed = 0.15f;

    [Field] CustomButtonView m_backBtn = null!;
    [Field] Label m_hdrText = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_heroProgressionLevelItem = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] Template m_tabButtonPrefab = null!;
    [Field] PlayerLevelWidget m_starLevels = null!;
    [Field] HeroTrain mTrain = null!;
    [Field] Node mHills = null!;
    [Field] Node mClouds = null!;
    [Field] List<CustomButtonView> mHints = [];

    readonly List<UpgradeRow> data = [];

    /// <summary>Indices of the rows that lead to the levels 1, 2, 3 and so on.</summary>
    readonly List<int> majorUpgradeLevel = [];
    readonly HashSet<string> unlockedItemList = [];

    /// <summary>Whether an optional upgrade stands above the track, by the upgrade's id.</summary>
    readonly Dictionary<string, bool> optionUpgradeType = [];
    IPlayerHero? heroConfig;
    string mShownHero = "";

    /// <summary>True from the opening of the screen until its data is loaded again. No upgrade is presented as new during this time.</summary>
    bool isFresh = true;
    bool isScrolling, isOpenedAbove, mustOpenNextStep;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Opens the screen in place of the current one.</summary>
    public static void Open(IPlayerHero hero) =>
        UIManager.Instance.QueuePush(ScreenId.HeroProgressionScreenId, new() { ["hero"] = hero }, shouldHideCurrentScreen: true);

    /// <summary>Opens the screen above the current one, and then the purchase of the hero's next upgrade.</summary>
    public static void OpenNextStep(IPlayerHero hero) =>
        UIManager.Instance.QueuePush(ScreenId.HeroProgressionScreenId, new() { ["hero"] = hero, ["next"] = true });

    public override void OnSetup()
    {
        m_backBtn.Init(text: "", AudioClipHandler.ClickBack, Close);
        foreach (var hint in mHints) hint.Init(text: "", () => Run(CheckForTutorial(isNewVisit: false)));
        m_hdrText.Text = ScriptLocalization.Get("UPGRADES").ToUpperInvariant();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("hero", out IPlayerHero? hero);
        heroConfig = hero ?? Game.CurrentHero;
        if (heroConfig is null)
        {
            UIManager.Instance.CloseScreenById(id.name);
            return;
        }
        mustOpenNextStep = data.TryGet("next", out bool next) && next;
        // Only OpenNextStep opens the screen above another one.
        isOpenedAbove = mustOpenNextStep;
        LoadData(clear: true);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        GameActionManager.HeroProgression.UpdatedHero += ReloadData;
        m_tabGroup.Init(OnTabChanged);
    }

    protected override void OnDisabled()
    {
        GameActionManager.HeroProgression.UpdatedHero -= ReloadData;
        m_tabGroup.ResetTab();
    }

    /// <summary>Scrolls hills and clouds more slowly than the track, since they are further away, and marks the tab of the level in view.</summary>
    protected override void OnLateFrame()
    {
        ScrollIntractable(CrateTutorial.Instance?.IsTutorialPlaying() != true);
        float offset = m_scrollView.Offset;
        mHills.Rect!.Position = mHills.Rect.Position with { X = -offset * kHillSpeed };
        mClouds.Rect!.Position = mClouds.Rect.Position with { X = -offset * kCloudSpeed };
        if (!isScrolling && data.Count > 0) HighlightTab(offset + m_scrollView.ViewSize / 2);
    }

    /// <summary>Turns scrolling on or off. It is off while a tutorial guides the player.</summary>
    void ScrollIntractable(bool value) => m_scrollView.Horizontal = value;

    public void ReloadData() => LoadData(clear: false);

    public int GetNumberOfCells(ScrollList list) => data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => SizeOf(data[dataIndex]);

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_heroProgressionLevelItem);
        var row = data[dataIndex];
        cell.Node.Name = row.Node.TreeElement.NodeId;
        // Each upgrade is presented as new only once, and not when the screen has just opened.
        bool isNew = false;
        if (row.IsCurrent && !isFresh) isNew = unlockedItemList.Add(row.Node.Id);
        cell.Node.Get<HeroProgressionElement>()?.Init(row, ChooseSideOfExtra(row), isNew, OnItemClick);
        return cell;
    }

    static float SizeOf(UpgradeRow row) => row.Node.IsMajor ? kMajorSize : kMinorSize;

    /// <summary>Shows the upgrades of the hero, then scrolls to the next one to buy and continues the tutorial.</summary>
    /// <param name="clear">True if the screen has just been opened: it then scrolls from the start of the track instead of the current position.</param>
    void LoadData(bool clear)
    {
        isFresh = clear;
        if (heroConfig is null || Game.ProgressionManager!.GetCurrentUpgradeLevel(heroConfig.BaseId) is not { } hero) return;
        // The hero's level may have risen since the screen was opened.
        heroConfig = hero;
        bool isNewVisit = clear || mShownHero != hero.BaseId;
        mShownHero = hero.BaseId;
        LoadProgressionPathData(hero);
        TabButtonSetUp();
        m_scrollView.Source = this;
        SetScroll(clear: isNewVisit);
        m_starLevels.SetStarInfo(hero.Configuration.Level);
        if (data.Count == 0) return;
        int current = CurrentRow();
        float start = data.Take(current).Sum(SizeOf) + m_scrollView.Padding.Left;
        float size = SizeOf(data[current]);
        mTrain.GoTo(start + size * data[current].Progress, signPosition: start + size / 2, hero);
        Run(Arrive(current, isNewVisit));
    }

    /// <summary>Updates the rows, and scrolls to the start of the track if <paramref name="clear"/> is set.</summary>
    void SetScroll(bool clear)
    {
        if (clear) m_scrollView.Reload(factor: 0);
        else m_scrollView.Reload();
    }

    IEnumerator Arrive(int row, bool isNewVisit)
    {
        bool isDelayed = isNewVisit && !HeroTutorial.IsDue;
        yield return WaitForScrollToEnd(row, isDelayed ? kScrollDelay : 0);
        yield return CheckForTutorial(isNewVisit);
        if (!mustOpenNextStep || HeroTutorial.IsDue) yield break;
        mustOpenNextStep = false;
        if (data[row].IsCurrent) OnItemClick(data[row], data[row].Node);
    }

    /// <summary>Continues the tutorial at the hero's current upgrade, even if the player has bought some without being guided.</summary>
    IEnumerator CheckForTutorial(bool isNewVisit)
    {
        // A tap on a hint first starts this routine, and only then advances the tutorial.
        yield return null;
        var step = HeroTutorial.Step;
        // The hints that explain the path are skipped if the player saw them on an earlier visit.
        bool knowsHints = isNewVisit && step >= CrateTutorialSteps.HeroUpgradePath_1 && HeroTutorial.ReachedStep >= CrateTutorialSteps.HeroUpgradePath_2;
        bool isPastHints = knowsHints || step >= CrateTutorialSteps.HeroMinorUpgrade_1;
        bool isAtUpgrades = isPastHints && step < CrateTutorialSteps.HeroUpgradeBack;
        if (isAtUpgrades && data[CurrentRow()].TutorialStep is { } here) HeroTutorial.Step = here;
        // The last step on this screen is shown even if the hero's new level has ended the tutorial.
        if (HeroTutorial.IsDue || step == CrateTutorialSteps.HeroUpgradeBack) HeroTutorial.Continue();
    }

    void LoadProgressionPathData(IPlayerHero hero)
    {
        data.Clear();
        majorUpgradeLevel.Clear();
        foreach (var step in Game.ProgressionManager!.GetProgressionPath(hero.BaseId)?.Nodes ?? [])
        {
            bool isMajor = step!.Value.IsMajor;
            if (isMajor) majorUpgradeLevel.Add(data.Count);
            // Minor upgrades don't lead to a new level.
            int level = isMajor ? majorUpgradeLevel.Count : 0;
            data.Add(UpgradeRow.Make(Game.ProgressionManager!, step, hero, index: data.Count, level));
        }
    }

    /// <summary>Index of the next upgrade to buy. If there is none, index of the last row; -1 without any rows.</summary>
    int CurrentRow()
    {
        int current = data.FindIndex(row => row.IsCurrent);
        return current >= 0 ? current : data.Count - 1;
    }

    /// <summary>
    /// Returns true if the only optional upgrade of a row stands above the track. The side is chosen when the row is first shown, in turn above and below.
    /// </summary>
    bool ChooseSideOfExtra(UpgradeRow row)
    {
        if (row.Extras.Count == 0) return false;
        string id = row.Extras[0].Id;
        if (optionUpgradeType.TryGetValue(id, out bool isAbove)) return isAbove;
        bool isNextAbove = optionUpgradeType.Count % 2 == 0;
        optionUpgradeType[id] = isNextAbove;
        return isNextAbove;
    }

    void TabButtonSetUp()
    {
        for (int i = m_tabGroup.GetTabCount(); i < majorUpgradeLevel.Count; i++)
        {
            var tab = m_tabButtonPrefab.Make(m_tabGroup.Node).Get<TabButton>()!;
            tab.InitTab(m_tabGroup);
            tab.SetTabText(ScriptLocalization.Format("LVL {0}", i + 1));
            m_tabGroup.Subscribe(tab);
        }
    }

    void HighlightTab(float middle)
    {
        int row = 0;
        float end = m_scrollView.Padding.Left + SizeOf(data[row]);
        while (row < data.Count - 1 && end < middle)
        {
            row++;
            end += SizeOf(data[row]);
        }
        int tab = majorUpgradeLevel.FindLastIndex(major => major <= row);
        if (tab >= 0 && tab < m_tabGroup.GetTabCount()) m_tabGroup.SelectTab(tab, raiseCallback: false);
    }

    void OnTabChanged(int tabIndex, Node? page)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        if (tabIndex < majorUpgradeLevel.Count) Run(WaitForScrollToEnd(majorUpgradeLevel[tabIndex], after: 0));
    }

    /// <summary>Scrolls to a row, and waits until it is in view.</summary>
    /// <param name="after">Seconds to wait before scrolling.</param>
    IEnumerator WaitForScrollToEnd(int row, float after)
    {
        if (after > 0) yield return Wait.Seconds(after);
        isScrolling = true;
        m_scrollView.JumpTo(row, viewShare: 0.5f, cellShare: 0.5f, time: kScrollTime);
        yield return Wait.Seconds(kScrollTime);
        // Nothing subscribes to this at present.
        GameActionManager.OfferScreenAction.RefreshOffer?.Invoke();
        isScrolling = false;
    }

    void OnItemClick(UpgradeRow row, UpgradeTreeNodeData node) => HeroProgressionPurchasePopup.Open(row, node, ReloadData);

    void Close()
    {
        // The tutorial ends at the PLAY button of the home screen.
        if (HeroTutorial.Step == CrateTutorialSteps.PlayAfterUpgrade)
        {
            HeroScreens.GoHome();
            return;
        }
        if (!isOpenedAbove)
        {
            StarInfoScreenScript.Open(heroConfig, shouldHideCurrentScreen: true);
            return;
        }
        HeroScreens.NotifyChange();
        UIManager.Instance.CloseScreenById(id.name);
    }
}
