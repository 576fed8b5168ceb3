namespace Client;

/// <summary>Row of cards with the items that a level unlocks.</summary>
public sealed class LevelRewardDisplay : Component, IListSource
{
    const float kCardWidth = 284, kAppearPeriod = 0.1f, kTrayPadding = 130, kScreenMargin = 130, kEmptyTrayWidth = 1000, kMaxOverlap = 20;

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_rewardItem = null!;
    [Field] Node m_commingSoonTxt = null!;
    /// <summary>The panel behind the cards.</summary>
    [Field] Node mTray = null!;
    /// <summary>Scenery beside the panel. Each part of it is hidden if the panel would cover it.</summary>
    [Field] Node mFair = null!;

    List<GameElement> mLevelRewards = [];
    int mLevel;
    double mShownAt;

    /// <summary>Id of the item that the player is looking for, whose button pulses; null if there is none.</summary>
    public string? SoughtItemId { get; set; }

    public void ShowRewardsForLevel(int level)
    {
        mLevel = level;
        mShownAt = Clock.AppNow;
        mLevelRewards = LevelManager.Instance.LevelConfigData.GetRewardElementsFor(level);
        m_commingSoonTxt.Active = mLevelRewards.Count == 0;
        FitTray();
        m_scrollView.Source = this;
        m_scrollView.Reload(factor: 0);
    }

    protected override void OnEnabled() => Screen.Resized += FitTray;

    protected override void OnDisabled() => Screen.Resized -= FitTray;

    void FitTray()
    {
        float needed = mLevelRewards.Count == 0 ? kEmptyTrayWidth : kCardWidth * mLevelRewards.Count + kTrayPadding;
        var tray = mTray.Rect!;
        tray.Size = tray.Size with { X = MathF.Min(needed, Screen.Size.X - 2 * kScreenMargin) };
        float trayEdge = tray.Size.X / 2 - kMaxOverlap;
        foreach (var part in mFair.Children)
        {
            float innerEdge = MathF.Abs(part.Rect!.Position.X) - part.Rect.Size.X / 2;
            part.Active = innerEdge > trayEdge;
        }
        // Cards that don't fill the list are centred.
        float free = m_scrollView.Rect.Size.X - kCardWidth * mLevelRewards.Count;
        m_scrollView.Padding = new Edges(Left: MathF.Max(0, free / 2), 0, 0, 0);
    }

    public int GetNumberOfCells(ScrollList list) => mLevelRewards.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (LevelProgressRewardItem)list.GetCell(m_rewardItem);
        card.InitializeRewardCard(mLevelRewards[dataIndex].Id, mLevel);
        // Cards that the player scrolls into view later don't pop in.
        if (Clock.AppNow - mShownAt < kAppearPeriod) card.PopIn(dataIndex);
        if (mLevelRewards[dataIndex].Id == SoughtItemId) card.PulseButton();
        return card;
    }
}
