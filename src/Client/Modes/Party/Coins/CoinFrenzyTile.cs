using System.Collections;

namespace Client;

/// <summary>How many coins a tile has compared with the other tiles.</summary>
public enum TileCoinType { NONE, LOW, AVG, MAX }

/// <summary>A tile of Coin Frenzy with its coins and highlights. If a player sits on it, an arrow shows which tile they have chosen.</summary>
public sealed class CoinFrenzyTile : Component
{
    /// <summary>Sort order of the shade that darkens the tiles during a drag.</summary>
    const int kShadeSortOrder = 10;
    const float kSpawnTime = 0.3f, kCollectDelay = 0.8f, kCollectTime = 0.25f, kPulseTime = 0.5f, kPulseScale = 1.17f, kBlinkTime = 0.05f;
    const int kBlinkCount = 5;

    /// <summary>Positions of the coins on the tile, by the number of coins.</summary>
    static readonly Vector2[][] sCoinPositions =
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
    int mSortOffset;
    bool assistShowDone;

    /// <summary>The object that shows the tile on the map.</summary>
    public Node MapNode { get; set; } = null!;
    public int CoinCount { get; private set; }
    public TileCoinType tileCoinType { get; private set; }
    public Vector2 Place => Node.WorldPosition;

    protected override void OnCreated() => ResetVariables();

    public void InitTileWithCoins(int count, int maxCoinCount, int lowCoinCount)
    {
        ResetVariables();
        if (count == maxCoinCount) tileCoinType = TileCoinType.MAX;
        else tileCoinType = count == lowCoinCount ? TileCoinType.LOW : TileCoinType.AVG;
        CoinCount = count;
        // From back to front, the order in which they are drawn.
        foreach (var place in GetCoinPos(count).OrderByDescending(place => place.Y))
        {
            var coin = prfb_Coin.Make(Node);
            coin.Active = true;
            coin.Position = place;
            listCoins.Add(coin);
        }
        ChangeOverlayUI(isRaised: false);
        PlayCoinAnimation("CoinSpawn", loop: false);
        Schedule(CoinRotationAnimation, kSpawnTime);
    }

    static Vector2[] GetCoinPos(int count) => sCoinPositions[Math.Clamp(count, 0, sCoinPositions.Length - 1)];

    void CoinRotationAnimation() => PlayCoinAnimation("CoinRotation", loop: true);

    void PlayCoinAnimation(string clip, bool loop)
    {
        foreach (var coin in listCoins) coin.GetBelow<Skeleton>()?.Play(track: 0, clip, loop);
    }

    /// <summary>Lets the coins disappear when a player lands on the tile.</summary>
    public IEnumerator CollecteCoinsBy()
    {
        yield return Wait.Seconds(kCollectDelay);
        PlayCoinAnimation("CoinCollect", loop: false);
        yield return Wait.Seconds(kCollectTime);
        RemoveCoins();
    }

    void RemoveCoins()
    {
        listCoins.ForEach(coin => coin.Destroy());
        listCoins.Clear();
    }

    /// <summary>Shows how many players can reach the tile: two for a corner of the grid, four for its middle. Only the first call has an effect.</summary>
    public void ShowIndicator(int tileIndex) => mIndicator.DecayAnimation(tileIndex);

    /// <summary>Shows the tile in the colour of a squad.</summary>
    public void SetPlaformColor(string squadId) => MapNode.GetBelow<Skeleton>(includeInactive: true)?.Wear(squadId);

    /// <summary>Raises the tile above the shade that darkens the others, or lowers it again.</summary>
    public void ChangeOverlayUI(bool isRaised)
    {
        int offset = isRaised ? kShadeSortOrder + 1 : 0;
        int change = offset - mSortOffset;
        if (change == 0) return;
        mSortOffset = offset;
        var parts = MapNode.GetAllBelow<Graphic>(includeInactive: true).Concat(Node.GetAllBelow<Graphic>(includeInactive: true));
        foreach (var part in parts)
        {
            // The arrow's image is above the shade anyway. All other parts, including the rim of the arrow, are raised by the same amount.
            if (part != sprtArrow) part.SortOrder += change;
        }
    }

    /// <summary>Highlights the tile as one that the player can reach.</summary>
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
            targetSprite.Node.Scale = new(kPulseScale);
            if (show) targetSprite.Node.ScaleTo(1, 1, kPulseTime).Loop(times: -1, LoopKind.Back);
        }
        targetSprite.Node.Active = show;
        targetSprite.Color = color;
    }

    /// <summary>Points this tile's arrow at a position: the tile that the player sitting here has chosen or, during a drag, the mouse.</summary>
    public void ShowArrow(Vector2 to, Color color)
    {
        mArrow.Active = true;
        sprtArrow.Color = color;
        var way = to - Place;
        // The image of the arrow points up.
        mArrow.Angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - 90;
    }

    public void HideArrow() => mArrow.Active = false;

    /// <param name="isLast">True if the arrow blinks and then stays hidden for the rest of the round.</param>
    public void ShowArrowDirForOtherPlayer(Vector2 to, Color color, bool isLast)
    {
        if (assistShowDone) return;
        ShowArrow(to, color);
        assistShowDone = isLast;
        if (isLast) ShowBlinkAnimation();
    }

    void ShowBlinkAnimation() => sprtArrow.FadeTo(0, kBlinkTime).Loop(kBlinkCount, LoopKind.Back).OnEnd(HideArrow);

    /// <summary>Plays a clip on the tile itself, which gives way under the players.</summary>
    public void TileAnimation(string clip) => MapNode.GetBelow<Skeleton>(includeInactive: true)?.Play(track: 0, clip, loop: false);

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
