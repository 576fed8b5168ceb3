using QZ_MiniTasks;

namespace Client;

/// <summary>All levels along a road, with what the one in the middle brings.</summary>
public sealed class ProgressRoadScreen : PopUp, IListSource
{
    internal const int mDummyItemsAtStart = 2;
    const float kCellShare = 0.2f, kMove = 0.5f;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_progressItem = null!;
    [Field] LevelRewardDisplay m_rewardDisplay = null!;
    [Field] Button m_backBtn = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button m_previousBtn = null!;
    [Field] Button m_myLevelBtn = null!;

    int mPointingLevel;

    static LevelData[] Levels => LevelManager.Instance.LevelConfigData.LevelInfo;
    static int PlayerLevel => ProfileStats.Mine.GetPlayerLevel();

    public override void OnSetup()
    {
        m_backBtn.Tapped += Close;
        m_nextBtn.Tapped += () => Step(1);
        m_previousBtn.Tapped += () => Step(-1);
        m_myLevelBtn.Tapped += () => MoveScrollToLevel(PlayerLevel, kMove);
        m_scroller.Scrolling = OnScrolling;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        m_scroller.Source = this;
        m_scroller.Reload(0);
        MoveScrollToLevel(data.TryGet("lvl", out int level) ? level : PlayerLevel, 0);
    }

    public override void OnPop() => PopFinished();

    /// <summary>Empty ones on both sides, so that the first and the last level can stand in the middle.</summary>
    public int GetNumberOfCells(ScrollList list) => Levels.Length + 2 * mDummyItemsAtStart;

    public float GetCellViewSize(ScrollList list, int dataIndex) => list.Rect.Size.X * kCellShare;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (ProgressPathItem)list.GetCell(m_progressItem);
        int level = dataIndex - mDummyItemsAtStart;
        card.Show(level >= 0 && level < Levels.Length ? Levels[level] : null, level == mPointingLevel, chosen => MoveScrollToLevel(chosen, kMove));
        return card;
    }

    void MoveScrollToLevel(int level, float time)
    {
        mPointingLevel = Math.Clamp(level, 0, Levels.Length - 1);
        m_scroller.JumpTo(mPointingLevel + mDummyItemsAtStart, 0.5f, 0.5f, time: time);
        m_scroller.Reload();
        m_rewardDisplay.ShowRewardsForLevel(mPointingLevel);
        m_nextBtn.Node.Active = mPointingLevel < Levels.Length - 1;
        m_previousBtn.Node.Active = mPointingLevel > 0;
        m_myLevelBtn.Node.Active = Math.Abs(mPointingLevel - PlayerLevel) > mDummyItemsAtStart;
    }

    void Step(int way)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        MoveScrollToLevel(mPointingLevel + way, kMove);
    }

    /// <summary>The road settles on the level nearest to the middle.</summary>
    void OnScrolling(bool isMoving)
    {
        if (isMoving) return;
        int middle = (int)MathF.Round((m_scroller.Offset + m_scroller.ViewSize / 2) / (m_scroller.ViewSize * kCellShare) - 0.5f) - mDummyItemsAtStart;
        if (middle != mPointingLevel) MoveScrollToLevel(middle, kMove / 2);
    }

    void Close()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
    }
}
