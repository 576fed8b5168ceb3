using System.Collections;

namespace Client;

/// <summary>How its coins compare with those of the other tiles.</summary>
public enum TileCoinType { NONE, LOW, AVG, MAX }

/// <summary>One tile with its coins, and the marks of who wants them.</summary>
public sealed class CoinFrenzyTile : Component
{
    const int kRaise = 10;
    const float kSpawns = 0.3f, kCollectAfter = 0.8f, kCollects = 0.25f, kGlows = 0.5f, kBlink = 0.05f;
    const int kBlinks = 5;

    /// <summary>Where the coins stand, by their number.</summary>
    static readonly Vector2[][] sPlaces =
    [
        [],
        [new(0, 0.25f)],
        [new(0.4f, 0.25f), new(-0.4f, 0.25f)],
        [new(0, 0.4f), new(0.4f, 0), new(-0.4f, 0)],
        [new(0, 0.6f), new(0.4f, 0.25f), new(-0.4f, 0.25f), new(0, -0.15f)],
        [new(-0.45f, -0.25f), new(0.45f, -0.25f), new(-0.45f, 0.4f), new(0.45f, 0.4f), new(0, 0.125f)],
        [new(0, 0.6f), new(0.4f, 0.4f), new(-0.4f, 0.4f), new(0.4f, 0.1f), new(-0.4f, 0.1f), new(0, -0.15f)],
        [new(0, 0.6f), new(0.4f, 0.4f), new(-0.4f, 0.4f), new(0, 0.3f), new(0.4f, 0.1f), new(-0.4f, 0.1f), new(0, -0.15f)],
        [new(0, 0.6f), new(0.45f, 0.45f), new(-0.45f, 0.45f), new(0.6f, 0.32f), new(-0.6f, 0.2f),
            new(0.45f, -0.05f), new(-0.45f, -0.05f), new(0, -0.25f)],
        [
            new(0, 0.75f), new(0, 0.3f), new(0, -0.2f), new(-0.35f, -0.02f), new(-0.35f, 0.4f), new(-0.7f, 0.2f),
            new(0.35f, 0.4f), new(0.35f, -0.02f), new(0.7f, 0.2f),
        ],
    ];

    [Field] Template prfb_Coin = null!;
    [Field] Image mShine = null!, targetSprite = null!, sprtArrow = null!;
    [Field] Node mArrow = null!;
    [Field] TileIndicator mIndicator = null!;

    readonly List<Node> listCoins = [];
    int mRaised;
    bool assistShowDone;

    /// <summary>The tile itself, as the map has it.</summary>
    public Node Look { get; set; } = null!;
    public int CoinCount { get; private set; }
    public TileCoinType tileCoinType { get; private set; }
    public Vector2 Place => Node.WorldPosition;

    protected override void OnCreated() => ResetVariables();

    public void InitTileWithCoins(int count, int maxCoinCount, int lowCoinCount)
    {
        ResetVariables();
        tileCoinType = count == maxCoinCount ? TileCoinType.MAX : count == lowCoinCount ? TileCoinType.LOW : TileCoinType.AVG;
        CoinCount = count;
        foreach (var place in GetCoinPos(count).OrderByDescending(place => place.Y))
        {
            var coin = prfb_Coin.Make(Node);
            coin.Active = true;
            coin.Position = place;
            listCoins.Add(coin);
        }
        ChangeOverlayUI(false);
        PlayCoinAnimation("CoinSpawn", false);
        Schedule(CoinRotationAnimation, kSpawns);
    }

    static Vector2[] GetCoinPos(int count) => sPlaces[Math.Clamp(count, 0, sPlaces.Length - 1)];

    void CoinRotationAnimation() => PlayCoinAnimation("CoinRotation", true);

    void PlayCoinAnimation(string clip, bool loop)
    {
        foreach (var coin in listCoins) coin.GetBelow<Skeleton>()?.Play(0, clip, loop);
    }

    /// <summary>He lands here, and they are his.</summary>
    public IEnumerator CollecteCoinsBy()
    {
        yield return Wait.Seconds(kCollectAfter);
        PlayCoinAnimation("CoinCollect", false);
        yield return Wait.Seconds(kCollects);
        RemoveCoins();
    }

    void RemoveCoins()
    {
        listCoins.ForEach(coin => coin.Destroy());
        listCoins.Clear();
    }

    public void ShowIndicator(int tileIndex) => mIndicator.DecayAnimation(tileIndex);

    /// <summary>Each squad sits round a chest in its own colour.</summary>
    public void SetPlaformColor(string squadId) => Look.GetBelow<Skeleton>(true)?.Wear(squadId);

    /// <summary>Raised, it stands above the shade that lies over the others.</summary>
    public void ChangeOverlayUI(bool isRaised)
    {
        int by = (isRaised ? kRaise + 1 : 0) - mRaised;
        mRaised += by;
        if (by == 0) return;
        foreach (var part in Look.GetAllBelow<Graphic>(true).Concat(Node.GetAllBelow<Graphic>(true)))
            if (part != sprtArrow) part.SortOrder += by;
    }

    /// <summary>It can be reached.</summary>
    public void ShowShine(bool show, Color color)
    {
        mShine.Node.Active = show;
        mShine.Color = color;
    }

    public void ShowTarget(bool show, Color color)
    {
        if (targetSprite.Node.Active != show)
        {
            Tween.StopAll(targetSprite.Node);
            targetSprite.Node.Scale = new(1.17f);
            if (show) targetSprite.Node.ScaleTo(1, 1, kGlows).Loop(-1, LoopKind.Back);
        }
        targetSprite.Node.Active = show;
        targetSprite.Color = color;
    }

    /// <summary>From this seat to the tile that its player has chosen.</summary>
    public void ShowArrow(Vector2 to, Color color)
    {
        mArrow.Active = true;
        sprtArrow.Color = color;
        var way = to - Place;
        mArrow.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - 90;
    }

    public void HideArrow() => mArrow.Active = false;

    /// <param name="isLast">It blinks away, and in this round it stays away.</param>
    public void ShowArrowDirForOtherPlayer(Vector2 to, Color color, bool isLast)
    {
        if (assistShowDone) return;
        ShowArrow(to, color);
        assistShowDone = isLast;
        if (isLast) ShowBlinkAnimation();
    }

    void ShowBlinkAnimation() => sprtArrow.FadeTo(0, kBlink).Loop(kBlinks, LoopKind.Back).OnEnd(HideArrow);

    /// <summary>The springs give way under who jumps or lands.</summary>
    public void TileAnimation(string clip) => Look.GetBelow<Skeleton>(true)?.Play(0, clip, false);

    public void ResetVariables()
    {
        Unschedule();
        StopRoutines();
        RemoveCoins();
        Tween.StopAll(sprtArrow.Node);
        assistShowDone = false;
        mShine.Node.Active = targetSprite.Node.Active = mArrow.Active = false;
    }
}
