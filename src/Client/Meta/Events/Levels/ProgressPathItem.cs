namespace Client;

/// <summary>A level on its post beside the road.</summary>
public sealed class ProgressPathItem : Cell
{
    const float kHighlighted = 1.4f;

    [Field] Button m_levelBtn = null!;
    [Field] Node mContent = null!;
    [Field] Image mStar = null!;
    [Field] Label mLevelText = null!;
    [Field] Image m_unlockStateFiller = null!;
    [Field] Node m_nextLevelInfo = null!;
    [Field] Label m_nextXpInfo = null!;
    [Field] Node mMe = null!;

    Action<int>? OnLevelBtnClick;
    int mCardLevel;

    protected override void OnCreated() => m_levelBtn.Tapped += () => OnLevelBtnClick?.Invoke(mCardLevel);

    /// <param name="level">Null at the ends of the road.</param>
    public void Show(LevelData? level, bool isHighlighted, Action<int> chosen)
    {
        mContent.Active = level != null;
        var player = ProfileStats.Mine;
        int mine = player.GetPlayerLevel();
        m_unlockStateFiller.Fill = level != null ? Behind(level, player) : DataIndex < ProgressRoadScreen.mDummyItemsAtStart ? 1 : 0;
        if (level == null) return;
        (mCardLevel, OnLevelBtnClick) = (level.Level, chosen);
        bool isReached = mine >= level.Level;
        mStar.Sprite = Content.Get<Sprite>(isReached ? "star" : "star_empty");
        mLevelText.Text = $"{level.Level + 1}";
        mStar.Node.Scale = mLevelText.Node.Scale = Vector2.One * (isHighlighted ? kHighlighted : 1);
        mMe.Active = level.Level == mine;
        m_nextLevelInfo.Active = level.Level == mine + 1;
        m_nextXpInfo.Text = string.Format(System.Globalization.CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.NEXT_LEVEL_XP, level.StartValue - player.GetXPPoints());
    }

    /// <summary>Half of the way to the next level lies before this card's post, half behind it.</summary>
    static float Behind(LevelData level, ProfileStats player)
    {
        float way = player.GetPlayerLevel() + LevelManager.Instance.GetLevelProgressPercentFor(player.GetXPPoints());
        return Math.Clamp(way - level.Level + 0.5f, 0, 1);
    }
}
