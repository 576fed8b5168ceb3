using QZ_MiniTasks;

namespace Client;

/// <summary>Shows all levels along a road, and the items that the level in focus unlocks.</summary>
public sealed class ProgressRoadScreen : PopUp, IListSource
{
    /// <summary>Number of empty cells at each end of the road. As many levels are visible on either side of the one in focus.</summary>
    const int mDummyItemsAtStart = 2;
    const string kWanted = "wanted";
    const float kCellShare = 0.2f, kMoveTime = 0.5f, kFadeTime = 0.2f, kDimmedAlpha = 0.5f;

    /// <summary>The part of the road that a level's star covers, as shares of the cell's width.</summary>
    const float kStarStart = 0.35f, kStarEnd = 0.7f;

    /// <summary>The first level's bar begins in the middle of the star. This share of the bar is hidden by the star.</summary>
    const float kHiddenByFirstStar = 0.245f;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_progressItem = null!;
    [Field] LevelRewardDisplay m_rewardDisplay = null!;
    [Field] FadeGroup m_rewardHolder = null!;
    [Field] Button m_backBtn = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button m_previousBtn = null!;

    /// <summary>Buttons at the left and right edge that lead back to the player's level when it is out of sight.</summary>
    [Field] Button m_leftMyLevelBtn = null!;
    [Field] Button m_rightMyLevelBtn = null!;

    /// <summary>Parts of the panel with a level's rewards. Their colours show whether the player has reached the level.</summary>
    [Field] Graphic m_upperBg = null!;
    [Field] Graphic m_lowerBg = null!;
    [Field] Graphic m_borderBg = null!;
    [Field] Graphic m_arrowIcon = null!;
    [Field] RewardColors m_lockedColors = null!;
    [Field] RewardColors m_unlockedColors = null!;

    /// <summary>The level in focus, whose rewards are shown.</summary>
    public int PointingLevel { get; private set; }

    /// <summary>Distance from one level to the next, in units.</summary>
    public float BetweenLevels => m_scroller.Rect.Size.X * kCellShare;

    static LevelData[] Levels => LevelManager.Instance.LevelConfigData.GetLevelInfo();
    static int PlayerLevel => ProfileStats.Mine.GetPlayerLevel();

    /// <summary>
    /// Share of the road in a level's cell that is drawn as completed. The star in the middle of the cell covers some of the road, so the progress is
    /// only shown between the stars.
    /// </summary>
    /// <param name="next">The level after <paramref name="level"/>; null if there is none.</param>
    public static float GetProgressPercent(int playerXp, int playerLevel, LevelData level, LevelData? next)
    {
        float done = LevelManager.Instance.GetLevelProgressPercentFor(playerXp);
        if (playerXp < level.StartValue)
        {
            if (level.Level != playerLevel + 1) return 0;
            // Before its star, a cell shows the second half of the way to its level.
            float secondHalf = Math.Max(0, done - 0.5f) * 2;
            return secondHalf * kStarStart;
        }
        // The road ends in the middle of the last level's cell.
        if (next == null) return 0.5f;
        return playerXp >= next.StartValue ? 1 : GetProgressForCurrentUnlockItem(level.Level, done);
    }

    /// <summary>Share of the road that is drawn as completed in the cell of the player's current level.</summary>
    static float GetProgressForCurrentUnlockItem(int level, float done)
    {
        // Behind its star, a cell shows the first half of the way to the next level.
        float firstHalf = Math.Min(done, 0.5f) * 2;
        if (level > 0) return kStarEnd + (1 - kStarEnd) * firstHalf;
        return done == 0 ? 0 : kHiddenByFirstStar + (1 - kHiddenByFirstStar) * firstHalf;
    }

    /// <param name="level">The level in focus; by default the player's own.</param>
    /// <param name="wanted">Id of the item that the player is looking for. Its button pulses if it can be pressed.</param>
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
        // The first level is 0, but shown as 1.
        m_leftMyLevelBtn.Text = m_rightMyLevelBtn.Text = $"{PlayerLevel + 1}";
        m_rewardDisplay.SoughtItemId = data.TryGet(kWanted, out string? wanted) ? wanted : null;
        m_scroller.Source = this;
        m_scroller.Reload(factor: 0);
        MoveScrollToLevel(data.TryGet("lvl", out int level) ? level : PlayerLevel, time: 0);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Screen.Resized += OnResized;

    protected override void OnDisabled() => Screen.Resized -= OnResized;

    /// <summary>Closes the screen when Enter or Space is pressed, unless the same press has claimed a free reward.</summary>
    protected override void OnLateFrame()
    {
        if (MainKey.IsPressUnhandled) MainKey.Press(m_backBtn);
    }

    /// <summary>Called when the window was resized. The distance between the levels has changed, so the level in focus is centred again.</summary>
    void OnResized()
    {
        m_scroller.Reload();
        m_scroller.JumpTo(PointingLevel + mDummyItemsAtStart, viewShare: 0.5f, cellShare: 0.5f);
    }

    /// <summary>Includes empty cells at both ends, so that the first and the last level can be centred.</summary>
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
        m_scroller.JumpTo(PointingLevel + mDummyItemsAtStart, viewShare: 0.5f, cellShare: 0.5f, time: time);
        m_scroller.RefreshCells();
        DisplayRewardForLevel(PointingLevel);
        bool isMoving = time > 0;
        ShowOrHideLevelBtn(shouldForceHide: isMoving);
    }

    void DisplayRewardForLevel(int level)
    {
        m_rewardDisplay.ShowRewardsForLevel(level);
        SetBgColor(isUnlocked: PlayerLevel >= level);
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
        bool isShown = !shouldForceHide && Math.Abs(ahead) > mDummyItemsAtStart;
        m_leftMyLevelBtn.Node.Active = isShown && ahead > 0;
        m_rightMyLevelBtn.Node.Active = isShown && ahead < 0;
    }

    void OnNextLevelRewardBtnClicked() => Step(1);
    void OnPreviousLevelRewardBtnClicked() => Step(-1);

    /// <summary>Goes back to the player's level.</summary>
    void OnLevelBtnClicked() => Step(PlayerLevel - PointingLevel);

    void Step(int levels)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        MoveScrollToLevel(PointingLevel + levels, kMoveTime);
    }

    /// <summary>
    /// Called when the road starts or stops moving. The rewards are dimmed while the road moves. If another level than the one in focus is nearest
    /// to the middle when the road stops, that level comes into focus and is centred.
    /// </summary>
    void scrollerScrollingChanged(bool isMoving)
    {
        m_rewardHolder.FadeTo(isMoving ? kDimmedAlpha : 1, kFadeTime);
        ShowOrHideLevelBtn(isMoving);
        if (isMoving) return;
        // The middle of the cell with index i lies i + 0.5 cells from the start.
        float middle = m_scroller.Offset + m_scroller.ViewSize / 2;
        int nearestLevel = (int)MathF.Round(middle / BetweenLevels - 0.5f) - mDummyItemsAtStart;
        if (nearestLevel != PointingLevel) MoveScrollToLevel(nearestLevel, kMoveTime / 2);
    }

    void Close()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
    }

    /// <summary>Colours of the panel that shows a level's rewards. Reached levels have other colours than the rest.</summary>
    public sealed class RewardColors
    {
        public Color Upper { get; set; }
        public Color Lower { get; set; }
        public Color Border { get; set; }
    }
}
