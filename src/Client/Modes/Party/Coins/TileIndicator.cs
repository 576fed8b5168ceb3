namespace Client;

/// <summary>Shows how many players can reach a tile: large at first, then small at the edge of the tile.</summary>
public sealed class TileIndicator : Component
{
    const int kMiddleTile = 4;
    const float kSmallScale = 0.4f, kCornerTime = 2, kTinyScale = 0.2f, kMiddleTime = 1;

    /// <summary>Where the marks of a corner tile move to, by the index of the tile.</summary>
    static readonly Dictionary<int, Vector2> sCorners =
        new() { [0] = new(-0.7f, 0.6f), [2] = new(0.7f, 0.6f), [6] = new(-0.7f, -0.35f), [8] = new(0.7f, -0.35f) };

    /// <summary>Where the four marks of the middle tile move to.</summary>
    static readonly Vector2[] sMiddles = [new(-0.75f, 0.6f), new(0.75f, 0.6f), new(-0.75f, -0.35f), new(0.75f, -0.35f)];

    /// <summary>The mark for two players on a corner tile, and the first mark of the middle tile, for four players.</summary>
    [Field] Node tileIndicator = null!, mFour = null!;

    /// <summary>The four small marks, one for each player, that replace <see cref="mFour"/> on the middle tile.</summary>
    [Field] List<Node> startList = [];

    bool tileIndicatorAnimationDone;

    protected override void OnCreated() => tileIndicator.Active = mFour.Active = false;

    /// <summary>Shows the marks, unless the tile is a seat. Further calls are ignored.</summary>
    public void DecayAnimation(int tileIndex)
    {
        if (tileIndicatorAnimationDone) return;
        tileIndicatorAnimationDone = true;
        if (sCorners.TryGetValue(tileIndex, out var corner))
        {
            tileIndicator.Active = true;
            Shrink(tileIndicator, kSmallScale, corner, kCornerTime);
        }
        if (tileIndex != kMiddleTile) return;
        mFour.Active = true;
        mFour.ScaleTo(kTinyScale, kTinyScale, kMiddleTime).OnEnd(() =>
        {
            mFour.Active = false;
            foreach (var (i, one) in startList.Index())
            {
                one.Active = true;
                one.Scale = new(kSmallScale);
                one.MoveTo(sMiddles[i].X, sMiddles[i].Y, kMiddleTime);
            }
        });
    }

    static void Shrink(Node mark, float size, Vector2 place, float time)
    {
        mark.ScaleTo(size, size, time);
        mark.MoveTo(place.X, place.Y, time);
    }
}
