namespace Client;

/// <summary>What one level brings, side by side.</summary>
public sealed class LevelRewardDisplay : Component, IListSource
{
    const float kCard = 284, kMoment = 0.1f, kRim = 130, kBeside = 130, kNothing = 1000, kTouches = 20;

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_rewardItem = null!;
    [Field] Node m_commingSoonTxt = null!;
    /// <summary>As wide as what lies on it.</summary>
    [Field] Node mTray = null!;
    /// <summary>Each thing in it stands there while the tray leaves all of it to be seen.</summary>
    [Field] Node mFair = null!;

    List<GameElement> mLevelRewards = [];
    int mLevel;
    double mShownAt;

    /// <summary>The thing that the player comes for, if it is a certain one.</summary>
    public string? Wanted { get; set; }

    public void ShowRewardsForLevel(int level)
    {
        (mLevel, mShownAt) = (level, Clock.AppNow);
        mLevelRewards = LevelManager.Instance.LevelConfigData.GetRewardElementsFor(level);
        m_commingSoonTxt.Active = mLevelRewards.Count == 0;
        FitTray();
        m_scrollView.Source = this;
        m_scrollView.Reload(0);
    }

    protected override void OnEnabled() => Screen.Resized += FitTray;

    protected override void OnDisabled() => Screen.Resized -= FitTray;

    void FitTray()
    {
        float needed = mLevelRewards.Count == 0 ? kNothing : kCard * mLevelRewards.Count + kRim;
        var tray = mTray.Rect!;
        tray.Size = tray.Size with { X = MathF.Min(needed, Screen.Size.X - 2 * kBeside) };
        foreach (var thing in mFair.Children)
            thing.Active = MathF.Abs(thing.Rect!.Position.X) - thing.Rect.Size.X / 2 > tray.Size.X / 2 - kTouches;
        float free = m_scrollView.Rect.Size.X - kCard * mLevelRewards.Count;
        m_scrollView.Padding = new Edges(MathF.Max(0, free / 2), 0, 0, 0);
    }

    public int GetNumberOfCells(ScrollList list) => mLevelRewards.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (LevelProgressRewardItem)list.GetCell(m_rewardItem);
        card.InitializeRewardCard(mLevelRewards[dataIndex].Id, mLevel);
        if (Clock.AppNow - mShownAt < kMoment) card.Arrive(dataIndex);
        if (mLevelRewards[dataIndex].Id == Wanted) card.Beckon();
        return card;
    }
}
