namespace Client;

/// <summary>Cell of the level road. Shows one level and its part of the road.</summary>
public sealed class ProgressPathItem : Cell
{
    const float kFocusScale = 1.3f, kNeighbourScale = 1.15f, kScaleTime = 0.2f;

    /// <summary>Minimum distance of the player's figure from the middle of a star, so that they don't overlap.</summary>
    const float kStarClearance = 152;

    [Field] Button m_levelBtn = null!;
    [Field] Node mContent = null!;
    [Field] Image mStar = null!;
    [Field] Label mLevelText = null!;

    /// <summary>The road and its rim. <see cref="m_unlockStateFiller"/> covers the part that the player has completed.</summary>
    [Field] List<Image> m_lockStateFiller = [];
    [Field] Image m_unlockStateFiller = null!;
    [Field] Image m_selectedStateRing = null!;
    [Field] Color m_lockRingColor = Color.White;
    [Field] Color m_unlockRingColor = Color.White;
    [Field] Node m_nextLevelInfo = null!;
    [Field] Label m_nextXpInfo = null!;
    [Field] Node mMe = null!;
    /// <summary>The player's hero, who stands on the road before this level.</summary>
    [Field] Skeleton mHero = null!;

    ProgressRoadScreen mScreen = null!;

    /// <summary>The level that is shown; -1 for an empty cell.</summary>
    int mCardLevel;

    protected override void OnCreated() => m_levelBtn.Tapped += () => mScreen.OnLevelBtnClickedOnCard(mCardLevel);

    /// <param name="level">Null for an empty cell at either end of the road.</param>
    /// <param name="next">The level after <paramref name="level"/>; null if there is none.</param>
    public void InitailizeProgressRoadItem(ProgressRoadScreen road, LevelData? level, LevelData? next)
    {
        mScreen = road;
        mCardLevel = level?.Level ?? -1;
        mContent.Active = level != null;
        if (level == null)
        {
            SetProgressBar(progressPercent: 0, isFirstCard: false, isLastCard: false);
            return;
        }
        var player = ProfileStats.Mine;
        int playerLevel = player.GetPlayerLevel();
        int points = player.GetXPPoints();
        bool isReached = playerLevel >= level.Level;
        bool isNextLevel = level.Level == playerLevel + 1;
        bool isLastLevel = next == null;
        SetProgressBar(ProgressRoadScreen.GetProgressPercent(points, playerLevel, level, next), isFirstCard: level.Level == 0, isLastLevel);
        mStar.Sprite = Content.Get<Sprite>(isReached ? "star" : "star_empty");
        mLevelText.Text = $"{level.Level + 1}";
        // The player's figure stands before the next level. Once the last one is reached, it stays there.
        ShowPlayer(isHere: isNextLevel || (isLastLevel && level.Level == playerLevel));
        m_selectedStateRing.Color = isReached ? m_unlockRingColor : m_lockRingColor;
        // The last level never shows how many XP are missing.
        int xpRequired = isNextLevel && !isLastLevel ? level.StartValue - points : 0;
        SetNextLevelInfo(xpRequired);
        SetProgressIconIndicators(time: 0);
    }

    void ShowPlayer(bool isHere)
    {
        if (isHere)
        {
            float ahead = 1 - LevelManager.Instance.GetLevelProgressPercentFor(ProfileStats.Mine.GetXPPoints());
            float roadLength = Math.Max(0, mScreen.BetweenLevels - 2 * kStarClearance);
            mMe.Position = mMe.Position with { X = -kStarClearance - ahead * roadLength };
            // This cell is drawn in front of the others, since the hero may stand on the previous cell's part of the road.
            Node.Index = int.MaxValue;
        }
        if (mMe.Active == isHere) return;
        mMe.Active = isHere;
        if (isHere) AvatarManager.Instance.ShowHero(GameManager.GetInstance().CurrentHero, mHero, "idle", loop: true).Forget();
    }

    /// <param name="xpRequired">XP that are missing for this level; 0 hides the text.</param>
    void SetNextLevelInfo(int xpRequired)
    {
        m_nextLevelInfo.Active = xpRequired > 0;
        m_nextXpInfo.Text = string.Format(System.Globalization.CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.NEXT_LEVEL_XP, xpRequired);
    }

    /// <summary>Shows whether this level is in focus now.</summary>
    public override void Refresh() => SetProgressIconIndicators(kScaleTime);

    /// <summary>Draws this part of the road. The road runs from the middle of the first level's cell to the middle of the last one's.</summary>
    /// <param name="progressPercent">Share of the cell's width that is drawn as completed, from 0 to 1. In the first cell, a share of its right half.</param>
    void SetProgressBar(float progressPercent, bool isFirstCard, bool isLastCard)
    {
        float length = isFirstCard || isLastCard ? 0.5f : 1;
        foreach (var path in m_lockStateFiller)
        {
            path.FillFrom = isFirstCard ? FillFrom.Right : FillFrom.Left;
            path.Fill = mCardLevel < 0 ? 0 : length;
        }
        // In the first cell, the road begins in the middle.
        var completed = m_unlockStateFiller.Rect;
        completed.AnchorMin = completed.AnchorMin with { X = isFirstCard ? 0.5f : 0 };
        m_unlockStateFiller.Fill = progressPercent;
    }

    void SetProgressIconIndicators(float time)
    {
        int distance = Math.Abs(mCardLevel - mScreen.PointingLevel);
        float scale = distance switch { 0 => kFocusScale, 1 => kNeighbourScale, _ => 1 };
        m_selectedStateRing.Node.Active = distance == 0;
        ShowFocus(mStar.Node, scale, time);
        ShowFocus(mLevelText.Node, scale, time);
    }

    static void ShowFocus(Node node, float scale, float time)
    {
        Tween.StopAll(node);
        if (time > 0) node.ScaleTo(scale, scale, time).With(Ease.OutBack);
        else node.Scale = new(scale);
    }
}
