namespace Client;

/// <summary>What one level brings, side by side.</summary>
public sealed class LevelRewardDisplay : Component, IListSource
{
    const float kCard = 236;

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_rewardItem = null!;
    [Field] Node m_commingSoonTxt = null!;

    readonly List<string> mLevelRewards = [];
    int mLevel;

    public void ShowRewardsForLevel(int level)
    {
        mLevel = level;
        mLevelRewards.Clear();
        if (LevelManager.Instance.LevelConfigData.GetRewardDetailsFor(level) is { } rewards)
            mLevelRewards.AddRange(rewards.FreeRewards.Concat(rewards.PaidRewards));
        mLevelRewards.RemoveAll(id => GameElementManager.GetGameElementById(id) is null);
        m_commingSoonTxt.Active = mLevelRewards.Count == 0;
        // few stand in the middle
        float free = m_scrollView.Rect.Size.X - kCard * mLevelRewards.Count;
        m_scrollView.Padding = new Edges(Math.Max(0, free / 2), 0, 0, 0);
        m_scrollView.Source = this;
        m_scrollView.Reload(0);
    }

    public int GetNumberOfCells(ScrollList list) => mLevelRewards.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (LevelProgressRewardItem)list.GetCell(m_rewardItem);
        card.InitializeRewardCard(mLevelRewards[dataIndex], mLevel);
        return card;
    }
}
