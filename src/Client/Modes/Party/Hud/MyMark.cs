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
    [Field] List<Node> mReadable = [];

    /// <summary>Where I stood when the arrow went aside: as long as I stand there, it stays aside.</summary>
    Vector2? mAsideAt;
    int mSide;

    /// <summary>Screens that fill the picture have no figures to point at; a horn's paper only lies before them.</summary>
    static bool IsArenaInFront => UIManager.Instance.GetScreen(UIManager.Instance.GetTopScreen() is RoundPopUpScreen ? 1 : 0) is null;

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
        mColor.Color = me.ArrowColor;
        if (me.Node.WorldPosition != mAsideAt && !MustGoAside(me, camera)) return;
        mAsideAt = me.Node.WorldPosition;
        PointFromAside(me, camera);
    }

    bool MustGoAside(DPGPlayerController me, Camera camera)
    {
        // on the tile behind me lie coins to count
        if (PartyRoom.GameId == DPGGameManager.CoinFrenzyId) return true;
        var place = mArrow.Rect!.Box;
        if (IsOnPanel(place) || IsOnClock(place, camera)) return true;
        // at the bomb nobody walks out from under it
        return PartyRoom.GameId == DPGGameManager.PassTheBombId && IsOnSomebody(place, me, camera);
    }

    /// <summary>From the side on which it hides least, or from below my name. It stays there as long as that is as good as any.</summary>
    void PointFromAside(DPGPlayerController me, Camera camera)
    {
        var figure = Seen(me, camera);
        float width = mArrow.Rect!.Box.Width, away = width * kBeside, middle = figure.Y + figure.Height / 2;
        var (right, left) = (new Vector2(figure.X + figure.Width + away, middle), new Vector2(figure.X - away, middle));
        var below = camera.ToScreen(me.Node.WorldPosition - new Vector2(0, kUnderName)) - new Vector2(0, away);
        // whoever stood between would seem to be meant
        Box underMe = new(figure.X, below.Y - away, figure.Width, figure.Y - below.Y + away);
        (Vector2 At, float Angle, int Hides)[] sides =
        [
            (right, kPointsLeft, Hides(Around(right))),
            (left, -kPointsLeft, Hides(Around(left))),
            (below, 2 * kPointsLeft, Hides(underMe)),
        ];
        // below may lie coins of the next tile
        if (PartyRoom.GameId == DPGGameManager.CoinFrenzyId) mSide = 0;
        int least = sides.Min(side => side.Hides);
        if (sides[mSide].Hides > least) mSide = Array.FindIndex(sides, side => side.Hides == least);
        (mArrow.WorldPosition, mArrow.Angle) = (sides[mSide].At, sides[mSide].Angle);
        // news pass soon, and my ring shows me meanwhile
        mArrow.Active = !IsOnPanel(Around(sides[mSide].At));

        Box Around(Vector2 at) => Box.Between(at - new Vector2(width / 2), at + new Vector2(width / 2));

        // a face or the fuse is worse than a word
        int Hides(Box place)
        {
            if (IsOnSomebody(place, me, camera) || IsOnClock(place, camera)) return 2;
            return IsOnPanel(place) || IsOnName(place, me, camera) ? 1 : 0;
        }
    }

    bool IsOnPanel(Box place) => mReadable.Exists(panel => panel.IsActive && panel.Rect!.Box.Overlaps(place));

    /// <summary>How bad a sign of mine at that place of the screen would be: on nothing, on a name, on somebody else.</summary>
    public static int HidesOthers(Box place)
    {
        if (PartyRoom.MyFigure is not { } me || Camera.Main is not { } camera) return 0;
        return IsOnSomebody(place, me, camera) ? 2 : IsOnName(place, me, camera) ? 1 : 0;
    }

    static bool IsOnSomebody(Box place, DPGPlayerController me, Camera camera) =>
        PartyRoom.Figures.Any(other => other != me && Seen(other, camera).Overlaps(place));

    static bool IsOnName(Box place, DPGPlayerController me, Camera camera) =>
        PartyRoom.Figures.Any(other => other != me && other.Name is { } name && camera.BoxOnScreen(name).Overlaps(place));

    /// <summary>The seconds on the lava, and the fuse of the bombs.</summary>
    static bool IsOnClock(Box place, Camera camera) => PartyRoom.GameId == DPGGameManager.PassTheBombId
        ? BurningFuse.Instance is { } fuse && camera.BoxOnScreen(fuse.Place).Overlaps(place)
        : FLGameManager.Instance is { Counting: { Width: > 0 } seconds } && camera.BoxOnScreen(seconds).Overlaps(place);

    static Box Seen(DPGPlayerController who, Camera camera)
    {
        var aside = new Vector2(kHalfWidth, 0);
        return camera.BoxOnScreen(Box.Between(who.Node.WorldPosition - aside, who.Head + aside));
    }
}
