using PassTheBomb;

namespace Client;

/// <summary>Makes the local player easy to find: draws an arrow over everything else, and fades panels that cover the figure.</summary>
public sealed class MyMark : Component
{
    const float kHalfFigureWidth = 0.45f, kScreenMargin = 36, kDistanceBelowFeet = 0.55f;

    /// <summary>
    /// Distance from the middle of the arrow to the player's figure while the arrow points from the side, in widths of the arrow. From below,
    /// <see cref="kDistanceBelowFeet"/> is added.
    /// </summary>
    const float kSideDistance = 0.6f;
    const int kRightSide = 0;

    /// <summary>Angles at which the arrow points to the left, right and up. Without a turn, it points down.</summary>
    const float kPointsLeft = -90, kPointsRight = 90, kPointsUp = -180;

    /// <summary>The arrow. Its white outline makes it visible on a ground of the same colour.</summary>
    [Field] Node mArrow = null!;
    [Field] Image mColor = null!;

    /// <summary>Panels that fade while they cover the player's figure.</summary>
    [Field] List<FadeGroup> mPanels = [];

    /// <summary>Panels that the arrow must not cover.</summary>
    [Field] List<Node> mReadable = [];

    /// <summary>Where the player stood when the arrow moved aside. The arrow stays aside until the player moves.</summary>
    Vector2? mAsideAt;

    /// <summary>The side from which the arrow last pointed at the player: <see cref="kRightSide"/>, 1 for the left, 2 for below.</summary>
    int mSide;

    /// <summary>True if no screen covers the arena. Announcements don't count, since they are only a banner.</summary>
    static bool IsArenaInFront
    {
        get
        {
            bool isAnnouncementOnTop = UIManager.Instance.GetTopScreen() is RoundPopUpScreen;
            // Screens are counted from the top.
            int firstToCheck = isAnnouncementOnTop ? 1 : 0;
            return UIManager.Instance.GetScreen(firstToCheck) is null;
        }
    }

    protected override void OnLateFrame()
    {
        var me = PartyRoom.MyFigure;
        var camera = Camera.Main;
        Box figure = me is not null && camera is not null ? BoundsOf(me, camera) : default;
        if (me is not null && UIManager.Instance.GetTopScreen() is RoundPopUpScreen announcement) announcement.KeepClearOf(figure);
        foreach (var panel in mPanels) panel.FadeWhileInTheWay(panel.Rect.Box.Overlaps(figure));
        // A node in the figure marks where the arrow belongs.
        mArrow.Active = me?.Arrow is { IsActive: true } && IsArenaInFront;
        if (!mArrow.Active) return;
        var at = camera!.ToScreen(me!.Arrow!.WorldPosition);
        mArrow.WorldPosition = at with { Y = Math.Min(at.Y, Screen.Size.Y - kScreenMargin) };
        mArrow.Angle = 0;
        mColor.Color = me.ArrowColor;
        bool staysAside = me.Node.WorldPosition == mAsideAt;
        if (!staysAside && !MustGoAside(me, camera)) return;
        mAsideAt = me.Node.WorldPosition;
        PointFromAside(me, camera);
    }

    bool MustGoAside(DPGPlayerController me, Camera camera)
    {
        // The arrow would cover the coins on the tile behind the player.
        if (PartyRoom.GameId == DPGGameManager.CoinFrenzyId) return true;
        var place = mArrow.Rect!.Box;
        if (IsOnPanel(place) || IsOnClock(place, camera)) return true;
        // In Pass the Bomb players can't walk, so the arrow would hide another player for good.
        return PartyRoom.GameId == DPGGameManager.PassTheBombId && IsOnSomebody(place, me, camera);
    }

    /// <summary>
    /// Places the arrow to the right or left of the player's figure or below it, where it covers the least. It stays on its side until another one covers less.
    /// </summary>
    void PointFromAside(DPGPlayerController me, Camera camera)
    {
        var figure = BoundsOf(me, camera);
        float width = mArrow.Rect!.Box.Width;
        float away = width * kSideDistance;
        float middle = figure.Y + figure.Height / 2;
        var right = new Vector2(figure.X + figure.Width + away, middle);
        var left = new Vector2(figure.X - away, middle);
        var below = camera.ToScreen(me.Node.WorldPosition - new Vector2(0, kDistanceBelowFeet)) - new Vector2(0, away);
        // The area from the arrow up to the player's feet. If another player stood there, the arrow would seem to point at them.
        Box underMe = new(figure.X, Y: below.Y - away, figure.Width, Height: figure.Y - below.Y + away);
        (Vector2 At, float Angle, int Hides)[] sides =
        [
            (right, kPointsLeft, Hides(Around(right))),
            (left, kPointsRight, Hides(Around(left))),
            (below, kPointsUp, Hides(underMe)),
        ];
        // In Coin Frenzy the right side is preferred: below the player there may be coins of the next tile.
        if (PartyRoom.GameId == DPGGameManager.CoinFrenzyId) mSide = kRightSide;
        int least = sides.Min(side => side.Hides);
        if (sides[mSide].Hides > least) mSide = Array.FindIndex(sides, side => side.Hides == least);
        mArrow.Angle = sides[mSide].Angle;
        mArrow.WorldPosition = sides[mSide].At;
        // The arrow is hidden while it would cover a message, which disappears soon. Until then, the ring marks the player.
        mArrow.Active = !IsOnPanel(Around(sides[mSide].At));

        Box Around(Vector2 at) => Box.Between(at - new Vector2(width / 2), at + new Vector2(width / 2));

        // It is worse to hide a player or the remaining time than a text.
        int Hides(Box place)
        {
            if (IsOnSomebody(place, me, camera) || IsOnClock(place, camera)) return 2;
            return IsOnPanel(place) || IsOnName(place, me, camera) ? 1 : 0;
        }
    }

    bool IsOnPanel(Box place) => mReadable.Exists(panel => panel.IsActive && panel.Rect!.Box.Overlaps(place));

    /// <summary>How much of other players an area of the screen hides: 0 for nothing, 1 for a name, 2 for a figure.</summary>
    public static int CoverageOfOthers(Box place)
    {
        if (PartyRoom.MyFigure is not { } me || Camera.Main is not { } camera) return 0;
        if (IsOnSomebody(place, me, camera)) return 2;
        return IsOnName(place, me, camera) ? 1 : 0;
    }

    static bool IsOnSomebody(Box place, DPGPlayerController me, Camera camera) =>
        PartyRoom.Figures.Any(other => other != me && BoundsOf(other, camera).Overlaps(place));

    static bool IsOnName(Box place, DPGPlayerController me, Camera camera) =>
        PartyRoom.Figures.Any(other => other != me && other.NameBounds is { } name && camera.BoxOnScreen(name).Overlaps(place));

    /// <summary>Whether an area covers the countdown of Floor is Lava, or the fuse of Pass the Bomb.</summary>
    static bool IsOnClock(Box place, Camera camera)
    {
        if (PartyRoom.GameId == DPGGameManager.PassTheBombId)
            return BurningFuse.Instance is { } fuse && camera.BoxOnScreen(fuse.Bounds).Overlaps(place);
        return FLGameManager.Instance is { CountdownBounds: { Width: > 0 } seconds } && camera.BoxOnScreen(seconds).Overlaps(place);
    }

    static Box BoundsOf(DPGPlayerController who, Camera camera)
    {
        var aside = new Vector2(kHalfFigureWidth, 0);
        return camera.BoxOnScreen(Box.Between(who.Node.WorldPosition - aside, who.Head + aside));
    }
}
