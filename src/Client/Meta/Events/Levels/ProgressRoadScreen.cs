using QZ_MiniTasks;

namespace Client;

/// <summary>All levels along a road, with what the one in the middle brings.</summary>
public sealed class ProgressRoadScreen : PopUp, IListSource
{
    const int mDummyItemsAtStart = 2;
    const string kWanted = "wanted";
    const float kCellShare = 0.2f, kMove = 0.5f, kDims = 0.2f, kDimmed = 0.5f;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_progressItem = null!;
    [Field] LevelRewardDisplay m_rewardDisplay = null!;
    [Field] FadeGroup m_rewardHolder = null!;
    [Field] Button m_backBtn = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button m_previousBtn = null!;

    /// <summary>Each stands on the side where the player's own level lies, while that is out of sight.</summary>
    [Field] Button m_leftMyLevelBtn = null!;
    [Field] Button m_rightMyLevelBtn = null!;

    /// <summary>The place of the gifts, and the tip that points at their level.</summary>
    [Field] Graphic m_upperBg = null!;
    [Field] Graphic m_lowerBg = null!;
    [Field] Graphic m_borderBg = null!;
    [Field] Graphic m_arrowIcon = null!;
    [Field] RewardColors m_lockedColors = null!;
    [Field] RewardColors m_unlockedColors = null!;

    /// <summary>The level in focus.</summary>
    public int PointingLevel { get; private set; }

    /// <summary>From one star to the next.</summary>
    public float BetweenLevels => m_scroller.Rect.Size.X * kCellShare;

    static LevelData[] Levels => LevelManager.Instance.LevelConfigData.GetLevelInfo();
    static int PlayerLevel => ProfileStats.Mine.GetPlayerLevel();

    /// <summary>How much of the road beside a level is done. Its star covers the middle: the way leads from one star's edge to the next one's.</summary>
    /// <param name="next">Null behind the last.</param>
    public static float GetProgressPercent(int playerXp, int playerLevel, LevelData level, LevelData? next)
    {
        float done = LevelManager.Instance.GetLevelProgressPercentFor(playerXp);
        if (playerXp < level.StartValue) return level.Level == playerLevel + 1 ? Math.Max(0, done - 0.5f) * 0.7f : 0;
        if (next == null) return 0.5f;
        return playerXp >= next.StartValue ? 1 : GetProgressForCurrentUnlockItem(level.Level, done);
    }

    /// <summary>The first level has only the half behind its star.</summary>
    static float GetProgressForCurrentUnlockItem(int level, float done) =>
        level > 0 ? 0.7f + 0.6f * Math.Min(done, 0.5f) : done == 0 ? 0 : Math.Min(1, done * 1.51f + 0.245f);

    /// <param name="level">In the middle; else the player's own.</param>
    /// <param name="wanted">What he comes for: it beckons, if he can take it.</param>
    public static void Open(int? level = null, string? wanted = null) =>
        UIManager.Instance.QueuePush(ScreenId.ProgressRoadScreendId, new() { ["lvl"] = level ?? PlayerLevel, [kWanted] = wanted });

    public override void OnSetup()
    {
        m_backBtn.Tapped += Close;
        m_nextBtn.Tapped += OnNextLevelRewardBtnClicked;
        m_previousBtn.Tapped += OnPreviousLevelRewardBtnClicked;
        m_leftMyLevelBtn.Tapped += OnLevelBtnClicked;
        m_rightMyLevelBtn.Tapped += OnLevelBtnClicked;
        m_scroller.Scrolling = scrollerScrollingChanged;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        m_leftMyLevelBtn.Text = m_rightMyLevelBtn.Text = $"{PlayerLevel + 1}";
        m_rewardDisplay.Wanted = data.TryGet(kWanted, out string? wanted) ? wanted : null;
        m_scroller.Source = this;
        m_scroller.Reload(0);
        MoveScrollToLevel(data.TryGet("lvl", out int level) ? level : PlayerLevel, 0);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Screen.Resized += Measure;

    protected override void OnDisabled() => Screen.Resized -= Measure;

    /// <summary>When no gift is left to take, the key for the main button leads back.</summary>
    protected override void OnLateFrame()
    {
        if (MainKey.IsCalled) MainKey.Press(m_backBtn);
    }

    /// <summary>The levels stand apart by a share of the window, and the one in focus stays in the middle.</summary>
    void Measure()
    {
        m_scroller.Reload();
        m_scroller.JumpTo(PointingLevel + mDummyItemsAtStart, 0.5f, 0.5f);
    }

    /// <summary>Empty ones on both sides, so that the first and the last level can stand in the middle.</summary>
    public int GetNumberOfCells(ScrollList list) => Levels.Length + 2 * mDummyItemsAtStart;

    public float GetCellViewSize(ScrollList list, int dataIndex) => BetweenLevels;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (ProgressPathItem)list.GetCell(m_progressItem);
        int level = dataIndex - mDummyItemsAtStart;
        card.InitailizeProgressRoadItem(this, Levels.ElementAtOrDefault(level), Levels.ElementAtOrDefault(level + 1));
        return card;
    }

    public void OnLevelBtnClickedOnCard(int cardLevel)
    {
        if (cardLevel != PointingLevel) Step(cardLevel - PointingLevel);
    }

    void MoveScrollToLevel(int level, float time)
    {
        PointingLevel = Math.Clamp(level, 0, Levels.Length - 1);
        m_scroller.JumpTo(PointingLevel + mDummyItemsAtStart, 0.5f, 0.5f, time: time);
        m_scroller.RefreshCells();
        DisplayRewardForLevel(PointingLevel);
        ShowOrHideLevelBtn(shouldForceHide: time > 0);
    }

    void DisplayRewardForLevel(int level)
    {
        m_rewardDisplay.ShowRewardsForLevel(level);
        SetBgColor(PlayerLevel >= level);
        ShowOrHideNavBtns(level);
    }

    void ShowOrHideNavBtns(int pointingLevel)
    {
        m_nextBtn.Node.Active = pointingLevel < Levels.Length - 1;
        m_previousBtn.Node.Active = pointingLevel > 0;
    }

    void SetBgColor(bool isUnlocked)
    {
        var colors = isUnlocked ? m_unlockedColors : m_lockedColors;
        m_upperBg.Color = colors.Upper;
        m_lowerBg.Color = colors.Lower;
        m_borderBg.Color = colors.Border;
        m_arrowIcon.Color = colors.Border;
    }

    void ShowOrHideLevelBtn(bool shouldForceHide)
    {
        int ahead = PointingLevel - PlayerLevel;
        m_leftMyLevelBtn.Node.Active = !shouldForceHide && ahead > mDummyItemsAtStart;
        m_rightMyLevelBtn.Node.Active = !shouldForceHide && -ahead > mDummyItemsAtStart;
    }

    void OnNextLevelRewardBtnClicked() => Step(1);
    void OnPreviousLevelRewardBtnClicked() => Step(-1);

    /// <summary>Back to the player's own level.</summary>
    void OnLevelBtnClicked() => Step(PlayerLevel - PointingLevel);

    void Step(int way)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        MoveScrollToLevel(PointingLevel + way, kMove);
    }

    /// <summary>The road settles on the level nearest to the middle; until then its gifts are dim.</summary>
    void scrollerScrollingChanged(bool isMoving)
    {
        m_rewardHolder.FadeTo(isMoving ? kDimmed : 1, kDims);
        ShowOrHideLevelBtn(isMoving);
        if (isMoving) return;
        int middle = (int)MathF.Round((m_scroller.Offset + m_scroller.ViewSize / 2) / (m_scroller.ViewSize * kCellShare) - 0.5f) - mDummyItemsAtStart;
        if (middle != PointingLevel) MoveScrollToLevel(middle, kMove / 2);
    }

    void Close()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
    }

    /// <summary>How the place of the gifts looks for a level that is reached, or is not.</summary>
    public sealed class RewardColors
    {
        public Color Upper { get; set; }
        public Color Lower { get; set; }
        public Color Border { get; set; }
    }
}
