namespace Client;

/// <summary>A level on its post beside the road.</summary>
public sealed class ProgressPathItem : Cell
{
    const float kInFocus = 1.3f, kBeside = 1.15f, kGrows = 0.2f;

    /// <summary>How far from the middle of a star there is room for a runner.</summary>
    const float kClear = 152;

    [Field] Button m_levelBtn = null!;
    [Field] Node mContent = null!;
    [Field] Image mStar = null!;
    [Field] Label mLevelText = null!;

    /// <summary>The road with its rim, and over it what lies behind the player.</summary>
    [Field] List<Image> m_lockStateFiller = [];
    [Field] Image m_unlockStateFiller = null!;
    [Field] Image m_selectedStateRing = null!;
    [Field] Color m_lockRingColor = Color.White;
    [Field] Color m_unlockRingColor = Color.White;
    [Field] Node m_nextLevelInfo = null!;
    [Field] Label m_nextXpInfo = null!;
    [Field] Node mMe = null!;
    /// <summary>On his way from the level that the player has reached to this one.</summary>
    [Field] Skeleton mHero = null!;

    ProgressRoadScreen mRoad = null!;
    int mCardLevel;

    protected override void OnCreated() => m_levelBtn.Tapped += () => mRoad.OnLevelBtnClickedOnCard(mCardLevel);

    /// <param name="level">Null at the ends of the road.</param>
    /// <param name="next">Null behind the last.</param>
    public void InitailizeProgressRoadItem(ProgressRoadScreen road, LevelData? level, LevelData? next)
    {
        mRoad = road;
        mCardLevel = level?.Level ?? -1;
        mContent.Active = level != null;
        var player = ProfileStats.Mine;
        int mine = player.GetPlayerLevel(), points = player.GetXPPoints();
        float done = level == null ? 0 : ProgressRoadScreen.GetProgressPercent(points, mine, level, next);
        SetProgressBar(done, isFirstCard: level?.Level == 0, isLastCard: level != null && next == null);
        if (level == null) return;
        mStar.Sprite = Content.Get<Sprite>(mine >= level.Level ? "star" : "star_empty");
        mLevelText.Text = $"{level.Level + 1}";
        ShowMe(level.Level == mine + 1 || (level.Level == mine && next == null));
        m_selectedStateRing.Color = mine >= level.Level ? m_unlockRingColor : m_lockRingColor;
        SetNextLevelInfo(level.Level == mine + 1 && next != null ? level.StartValue - points : 0);
        SetProgressIconIndicators(0);
    }

    void ShowMe(bool isHere)
    {
        if (isHere)
        {
            float ahead = 1 - LevelManager.Instance.GetLevelProgressPercentFor(ProfileStats.Mine.GetXPPoints());
            mMe.Position = mMe.Position with { X = -kClear - ahead * Math.Max(0, mRoad.BetweenLevels - 2 * kClear) };
            // he may still stand on the piece of road before this one
            Node.Index = int.MaxValue;
        }
        if (mMe.Active == isHere) return;
        mMe.Active = isHere;
        if (isHere) AvatarManager.Instance.ShowHero(GameManager.GetInstance().CurrentHero, mHero, "idle", true).Forget();
    }

    /// <param name="xpRequired">0 hides it.</param>
    void SetNextLevelInfo(int xpRequired)
    {
        m_nextLevelInfo.Active = xpRequired > 0;
        m_nextXpInfo.Text = string.Format(System.Globalization.CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.NEXT_LEVEL_XP, xpRequired);
    }

    /// <summary>Another level has come into focus.</summary>
    public override void Refresh() => SetProgressIconIndicators(kGrows);

    /// <summary>The road begins at the first post and ends at the last.</summary>
    void SetProgressBar(float progressPercent, bool isFirstCard, bool isLastCard)
    {
        foreach (var path in m_lockStateFiller)
        {
            path.FillFrom = isFirstCard ? FillFrom.Right : FillFrom.Left;
            path.Fill = mCardLevel < 0 ? 0 : isFirstCard || isLastCard ? 0.5f : 1;
        }
        var done = m_unlockStateFiller.Rect;
        done.AnchorMin = done.AnchorMin with { X = isFirstCard ? 0.5f : 0 };
        m_unlockStateFiller.Fill = progressPercent;
    }

    void SetProgressIconIndicators(float time)
    {
        int away = Math.Abs(mCardLevel - mRoad.PointingLevel);
        float scale = away switch { 0 => kInFocus, 1 => kBeside, _ => 1 };
        m_selectedStateRing.Node.Active = away == 0;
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
