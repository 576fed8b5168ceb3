using PassTheBomb;

namespace Client;

/// <summary>Lets me find myself at a glance: my arrow lies over everything, and panels before my figure can be seen through.</summary>
public sealed class MyMark : Component
{
    const float kHalfWidth = 0.45f, kEdge = 36, kBeside = 0.6f, kPointsLeft = -90, kUnderName = 0.55f;

    /// <summary>White, so that the arrow in it stands out from a ground of its colour.</summary>
    [Field] Node mArrow = null!;
    [Field] Image mColor = null!;
    [Field] List<FadeGroup> mPanels = [];
    [Field] List<Rect> mReadable = [];

    /// <summary>Screens that fill the picture have no figures to point at; a horn's paper only lies before them.</summary>
    static bool IsArenaInFront => UIManager.Instance.GetTopScreen() is null or RoundPopUpScreen;

    protected override void OnLateFrame()
    {
        var me = PartyRoom.MyFigure;
        var camera = Camera.Main;
        Box figure = me is not null && camera is not null ? Seen(me, camera) : default;
        if (me is not null && UIManager.Instance.GetTopScreen() is RoundPopUpScreen horn) horn.LeaveFree(figure);
        foreach (var panel in mPanels) panel.GiveWay(panel.Rect.Box.Overlaps(figure));
        mArrow.Active = me?.Arrow is { IsActive: true } && IsArenaInFront;
        if (!mArrow.Active) return;
        var at = camera!.ToScreen(me!.Arrow!.WorldPosition);
        mArrow.WorldPosition = at with { Y = Math.Min(at.Y, Screen.Size.Y - kEdge) };
        mArrow.Angle = 0;
        // scores and mates above me must stay readable, and at the bomb nobody walks out from under it
        bool isOnSomebody = PartyRoom.GameId == DPGGameManager.PassTheBombId && !IsFree(mArrow.Rect!.Box, me, camera);
        // on the tile behind me lie coins to count
        bool isOnCoins = PartyRoom.GameId == DPGGameManager.CoinFrenzyId;
        bool isOnWords = mReadable.Exists(panel => panel.Box.Overlaps(mArrow.Rect!.Box)) || IsOnClock(mArrow.Rect!.Box, camera);
        if (isOnSomebody || isOnCoins || isOnWords) PointFromAside(me, camera);
        mColor.Color = me.ArrowColor;
    }

    /// <summary>From the side on which nobody else stands, or from below my name.</summary>
    void PointFromAside(DPGPlayerController me, Camera camera)
    {
        var figure = Seen(me, camera);
        float away = mArrow.Rect!.Box.Width * kBeside, middle = figure.Y + figure.Height / 2;
        var (right, left) = (new Vector2(figure.X + figure.Width + away, middle), new Vector2(figure.X - away, middle));
        var below = camera.ToScreen(me.Node.WorldPosition - new Vector2(0, kUnderName)) - new Vector2(0, away);
        PointFrom(right, kPointsLeft);
        if (IsFree(mArrow.Rect.Box, me, camera)) return;
        PointFrom(left, -kPointsLeft);
        if (IsFree(mArrow.Rect.Box, me, camera)) return;
        // whoever stood between would seem to be meant
        if (IsFree(new(figure.X, below.Y - away, figure.Width, figure.Y - below.Y + away), me, camera)) PointFrom(below, 2 * kPointsLeft);
        else PointFrom(right, kPointsLeft);
    }

    static bool IsFree(Box place, DPGPlayerController me, Camera camera) =>
        !IsOnClock(place, camera) && !PartyRoom.Figures.Any(other => other != me && Seen(other, camera).Overlaps(place));

    /// <summary>The seconds on the lava, and the fuse of the bombs.</summary>
    static bool IsOnClock(Box place, Camera camera) => PartyRoom.GameId == DPGGameManager.PassTheBombId
        ? BurningFuse.Instance is { } fuse && camera.BoxOnScreen(fuse.Place).Overlaps(place)
        : FLGameManager.Instance is { Counting: { Width: > 0 } seconds } && camera.BoxOnScreen(seconds).Overlaps(place);

    void PointFrom(Vector2 place, float angle) => (mArrow.WorldPosition, mArrow.Angle) = (place, angle);

    static Box Seen(DPGPlayerController who, Camera camera)
    {
        var aside = new Vector2(kHalfWidth, 0);
        return camera.BoxOnScreen(Box.Between(who.Node.WorldPosition - aside, who.Head + aside));
    }
}
