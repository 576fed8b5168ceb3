using System.Numerics;

namespace Engine;

/// <summary>Shows a part of larger content, which can be scrolled.</summary>
public class ScrollView : Graphic
{
    const float kWheelStep = 130;       // canvas units for one notch of the wheel
    const float kWheelSpeed = 16;       // rate at which the rest of a wheel movement shrinks, per second
    const float kSpeedKept = 0.135f;    // share of the speed that is left after a second
    const float kReturnSpeed = 14;      // rate at which content returns from beyond the edge, per second
    const float kEdgeBraking = 24;      // rate at which the speed shrinks beyond the edge, per second
    const float kSpeedTracking = 12;    // rate at which the remembered speed follows that of the drag, per second
    const float kElasticity = 0.55f;    // share of a drag by which content moves when it begins to leave the edge
    const float kMinSpeed = 8;          // canvas units per second
    const float kMinDistance = 0.5f;    // canvas units; shorter distances don't count
    const float kMaskMargin = 6;
    const float kMinBarLength = 48;
    const double kMaxStep = 0.1;        // seconds; after a longer frame, content moves no further than after one of this length

    static readonly List<ScrollView> sShown = [];

    Vector2 mDragFrom, mPointerFrom;    // lower left corner of the content when the drag began, and the point that was pressed
    Vector2 mWheelDistance, mLastPlace, mLastCorner;
    ScrollView? mOuter;                 // an outer list that takes the drag, since it scrolls in that direction
    bool mIsDragged;
    double mLastTime;

    public Node Content { get; set; } = null!;
    public Node? Bar { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Scroll position, from 0,0 at the lower left to 1,1 at the upper right.</summary>
    public Vector2 Place
    {
        get
        {
            if (!Content.IsAlive()) return new(0, 1);
            var corner = Corner;
            var hidden = Hidden;
            float x = hidden.X > 0 ? Math.Clamp(-corner.X / hidden.X, 0, 1) : 0;
            float y = hidden.Y > 0 ? Math.Clamp(-corner.Y / hidden.Y, 0, 1) : 1;
            return new(x, y);
        }
        set
        {
            if (!Content.IsAlive()) return;
            var place = Vector2.Clamp(value, Vector2.Zero, Vector2.One);
            if (float.IsNaN(place.X) || float.IsNaN(place.Y)) return;
            mWheelDistance = Velocity = default;
            MoveTo(Within(-place * Hidden));
            Report();
        }
    }

    /// <summary>Speed of the content in canvas units per second, to the right and up.</summary>
    public Vector2 Velocity { get; set; }

    public Action<Vector2>? Changed { get; set; }

    /// <summary>The area on the canvas whose content the player can see, now or after scrolling.</summary>
    internal Box Reach
    {
        get
        {
            var view = Rect.Box;
            var content = Content.Rect!.Box;
            var padding = Node.Get<Mask>()!.Padding;
            var visibleLow = view.Low + new Vector2(padding.Left, padding.Bottom);
            var visibleHigh = view.High - new Vector2(padding.Right, padding.Top);
            // How far the content extends beyond the view: to the left and down, which is negative, and to the right and up.
            var overhangLow = Vector2.Min(content.Low - view.Low, Vector2.Zero);
            var overhangHigh = Vector2.Max(content.High - view.High, Vector2.Zero);
            // Hidden content can only become visible in directions in which the list scrolls.
            return Box.Between(visibleLow + overhangLow * Axes, visibleHigh + overhangHigh * Axes);
        }
    }

    internal bool IsMoving => mIsDragged || Velocity != default || mWheelDistance != default;

    /// <summary>Advances all visible lists. Called once per frame.</summary>
    internal static void AdvanceAll()
    {
        for (var i = sShown.Count - 1; i >= 0; i--)
        {
            // A handler may have hidden some of the lists.
            if (i < sShown.Count) sShown[i].Advance();
        }
    }

    /// <summary>Scrolls the list under the pointer with the wheel, or an outer one if that list can't move further.</summary>
    internal static void Turn(Node? over, Vector2 notches)
    {
        for (var view = over?.GetAbove<ScrollView>(); view != null; view = view.Node.Parent?.GetAbove<ScrollView>())
        {
            // The content moves against the wheel: turning it up shows what is above. Lists that only scroll sideways follow the vertical wheel too:
            // turning it up shows what is on the left.
            var way = view.Vertical ? -notches : new Vector2(notches.Y - notches.X, 0);
            if (!view.IsLive || !view.CanMove(way)) continue;
            view.mWheelDistance += way * kWheelStep;
            view.Velocity = default;
            return;
        }
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        sShown.Add(this);
        mLastTime = Clock.AppNow;
        // Leaves room for the outlines of the content, which stand out a little.
        if (Node.Get<Mask>() == null) Node.Add<Mask>().Padding = new(-kMaskMargin, -kMaskMargin, -kMaskMargin, -kMaskMargin);
    }

    internal override void SwitchedOff()
    {
        base.SwitchedOff();
        sShown.Remove(this);
        mIsDragged = false;
        mOuter = null;
        mWheelDistance = default;
        Velocity = default;
    }

    // Touching a list that rolls stops it.
    protected override void OnPointerDown(Pointer p) => mWheelDistance = Velocity = default;

    protected override void OnDragStart(Pointer p)
    {
        var way = p.Position - p.Start;
        var isSideways = Math.Abs(way.X) > Math.Abs(way.Y);
        if (!Scrolls(isSideways))
        {
            mOuter = Above(isSideways);
            mOuter?.OnDragStart(p);
            if (mOuter != null) return;
        }
        if (!Content.IsAlive()) return;
        mIsDragged = true;
        mDragFrom = Corner;
        mPointerFrom = Node.ToLocal(p.Start);
        mWheelDistance = Velocity = default;
    }

    protected override void OnDrag(Pointer p)
    {
        if (mOuter.IsAlive())
        {
            mOuter.OnDrag(p);
            return;
        }
        if (!mIsDragged || !Content.IsAlive()) return;
        var corner = mDragFrom + (Node.ToLocal(p.Position) - mPointerFrom) * Axes;
        var within = Within(corner);
        var beyond = corner - within;
        var view = Rect.Size;
        MoveTo(within + new Vector2(Stretch(beyond.X, view.X), Stretch(beyond.Y, view.Y)));
        Report();
    }

    protected override void OnDragEnd(Pointer p)
    {
        if (mOuter.IsAlive()) mOuter.OnDragEnd(p);
        mOuter = null;
        mIsDragged = false;
    }

    private protected virtual void Advance()
    {
        var seconds = (float)Math.Min(kMaxStep, Clock.AppNow - mLastTime);
        mLastTime = Clock.AppNow;
        if (!Content.IsAlive() || seconds <= 0) return;
        if (mIsDragged) MeasureVelocity(seconds);
        else Roll(seconds);
        mLastCorner = Corner;
        Report();
        ShowBar();
    }

    private protected Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>Position of the content's lower left corner, relative to that of the view.</summary>
    private protected Vector2 Corner
    {
        get
        {
            var content = Content.Rect!;
            return content.Place + Rect.Size * Rect.Pivot - content.Size * content.Pivot;
        }
    }

    /// <summary>How much larger the content is than the view.</summary>
    private protected Vector2 Hidden => Content.Rect!.Size - Rect.Size;

    private protected void MoveTo(Vector2 corner)
    {
        var content = Content.Rect!;
        var now = content.Place;
        var place = corner - Rect.Size * Rect.Pivot + content.Size * content.Pivot;
        // An axis that doesn't scroll is left to the layout.
        content.Place = new(Horizontal ? place.X : now.X, Vertical ? place.Y : now.Y);
    }

    /// <summary>The nearest position of the content that leaves no gap. Content smaller than the view lies at the upper left.</summary>
    private protected Vector2 Within(Vector2 corner)
    {
        var hidden = Hidden;
        float x = hidden.X > 0 ? Math.Clamp(corner.X, -hidden.X, 0) : 0;
        float y = hidden.Y > 0 ? Math.Clamp(corner.Y, -hidden.Y, 0) : -hidden.Y;
        return new(x, y);
    }

    void MeasureVelocity(float seconds)
    {
        var now = (Corner - mLastCorner) / seconds * Axes;
        Velocity = Vector2.Lerp(Velocity, now, Math.Min(1, seconds * kSpeedTracking));
    }

    void Roll(float seconds)
    {
        var corner = Corner;
        var within = Within(corner);
        var beyond = (corner - within) * Axes;
        if (beyond.Length() > kMinDistance)
        {
            // The content has left the edge. It slows down and returns.
            Velocity *= MathF.Exp(-seconds * kEdgeBraking);
            MoveTo(within + beyond * MathF.Exp(-seconds * kReturnSpeed) + Velocity * seconds);
            return;
        }
        if (beyond != default) MoveTo(within);
        if (mWheelDistance != default)
        {
            var target = TakeWheelStep(corner, seconds);
            // If the wheel was turned during a drag, the content glides on from the drag instead. The wheel's distance shrinks meanwhile.
            if (Velocity == default) MoveTo(target);
        }
        if (Velocity != default) Glide(corner, seconds);
    }

    /// <summary>Takes a part of the distance that is left from turning the wheel. Returns the position to which this part moves the content.</summary>
    Vector2 TakeWheelStep(Vector2 corner, float seconds)
    {
        bool isAlmostThere = mWheelDistance.Length() < kMinDistance;
        var step = isAlmostThere ? mWheelDistance : mWheelDistance * (1 - MathF.Exp(-seconds * kWheelSpeed));
        mWheelDistance -= step;
        var target = corner + step * Axes;
        var within = Within(target);
        bool hasReachedEnd = within != target;
        if (hasReachedEnd) mWheelDistance = default;
        return within;
    }

    /// <summary>Moves the content on after a drag, and slows it down.</summary>
    void Glide(Vector2 corner, float seconds)
    {
        MoveTo(corner + Velocity * Axes * seconds);
        Velocity *= MathF.Pow(kSpeedKept, seconds);
        if (Velocity.Length() < kMinSpeed) Velocity = default;
    }

    bool CanMove(Vector2 way)
    {
        if (!Content.IsAlive()) return false;
        var corner = Corner;
        return Vector2.Distance(Within(corner + way * Axes), Within(corner)) > kMinDistance;
    }

    bool Scrolls(bool isSideways) => isSideways ? Horizontal : Vertical;

    ScrollView? Above(bool isSideways)
    {
        var view = Node.Parent?.GetAbove<ScrollView>();
        while (view != null && !view.Scrolls(isSideways)) view = view.Node.Parent?.GetAbove<ScrollView>();
        return view;
    }

    void Report()
    {
        var place = Place;
        if (place == mLastPlace) return;
        mLastPlace = place;
        Safely.Call(Changed, place);
    }

    void ShowBar()
    {
        if (!Bar.IsAlive() || Bar.Rect is not { } bar) return;
        if (Bar.Parent is { IsActive: true } parent)
        {
            var track = parent.Get<ScrollTrack>() ?? parent.Add<ScrollTrack>();
            track.Serve(this);
        }
        var corner = Corner;
        var hidden = Hidden;
        var view = Rect.Size;
        if (Vertical)
        {
            var (from, to) = Span(-corner.Y, view.Y, content: hidden.Y + view.Y);
            bar.AnchorMin = new(bar.AnchorMin.X, from);
            bar.AnchorMax = new(bar.AnchorMax.X, to);
        }
        else
        {
            var (from, to) = Span(-corner.X, view.X, content: hidden.X + view.X);
            bar.AnchorMin = new(from, bar.AnchorMin.Y);
            bar.AnchorMax = new(to, bar.AnchorMax.Y);
        }
    }

    /// <summary>Where the scroll bar begins and ends, as shares of its track.</summary>
    static (float From, float To) Span(float hiddenBefore, float view, float content)
    {
        if (content <= view || content <= 0) return (0, 1);
        var length = Math.Max(view / content, Math.Min(1, kMinBarLength / view));
        var from = Math.Clamp(hiddenBefore / (content - view), 0, 1) * (1 - length);
        return (from, from + length);
    }

    // The further beyond the edge, the stronger the resistance. The content never leaves the edge by more than the size of the view.
    static float Stretch(float beyond, float view)
    {
        if (view <= 0) return 0;
        float pull = Math.Abs(beyond) * kElasticity / view;
        return MathF.Sign(beyond) * (1 - 1 / (pull + 1)) * view;
    }
}
