using System.Numerics;

namespace Engine;

/// <summary>What one pointer holds, and whom it tells.</summary>
sealed class Finger(int id)
{
    const float kDragAfter = 10;

    // so many real pixels a hand moves by itself in a click, however small the window is
    const float kTrembles = 6;

    Node? mEntered, mExits;
    Node? mReleases, mClicks, mDrags;
    Vector2 mSpot;                      // where the hand came down on what a click is for, seen from that
    bool mIsDragging;

    internal int Id => id;
    internal Pointer Pointer { get; } = new();

    /// <summary>The button that was pressed last was gone, or covered, before the hand let go, and has heard of no tap.</summary>
    internal bool HasMissed { get; private set; }

    /// <summary>A mouse hovers, a finger is gone when it is lifted.</summary>
    bool IsMouse => id == 0;

    bool StandsStill => Vector2.Distance(Pointer.Start, Pointer.Position) <= Math.Max(kDragAfter, kTrembles / Screen.PixelScale);

    internal void BeginFrame() => (Pointer.WentDown, Pointer.WentUp, Pointer.Delta) = (false, false, default);

    internal void Move(Vector2 to)
    {
        Pointer.Delta = to - Pointer.Position;
        Pointer.Position = to;
        if (!Pointer.IsDown || mDrags == null) return;
        if (!mIsDragging)
        {
            if (StandsStill) return;
            StartDrag();
        }
        PointerTarget.Tell(mDrags, Callbacks.Drag, Pointer);
    }

    internal void Press(Vector2 at, Node? hit)
    {
        (Pointer.Position, Pointer.Start, Pointer.Delta) = (at, at, default);
        (Pointer.IsDown, Pointer.WentDown) = (true, true);
        Hover(hit);
        var presses = PointerTarget.Above(hit, Callbacks.PointerDown);
        mReleases = PointerTarget.Above(hit, Callbacks.PointerUp);
        mClicks = PointerTarget.Above(hit, Callbacks.PointerClick);
        mSpot = mClicks?.ToLocal(at) ?? default;
        HasMissed = mClicks?.Get<Button>() is { AtOnce: false, Pressed: null };
        mDrags = PointerTarget.Above(hit, Callbacks.DragStart | Callbacks.Drag | Callbacks.DragEnd);
        Pointer.Pressed = presses ?? mClicks ?? hit;
        PointerTarget.Tell(presses, Callbacks.PointerDown, Pointer);
    }

    /// <param name="isMeant">False when the player did not lift it himself: then nothing is tapped or dropped.</param>
    internal void Release(Vector2 at, bool isMeant = true)
    {
        if (!Pointer.IsDown) return;
        if (at != Pointer.Position) Move(at);
        (Pointer.IsDown, Pointer.WentUp) = (false, true);
        PointerTarget.Tell(mReleases, Callbacks.PointerUp, Pointer);
        var hit = PointerTarget.At(at);
        if (mIsDragging)
        {
            if (isMeant) PointerTarget.Tell(PointerTarget.Above(hit, Callbacks.Drop), Callbacks.Drop, Pointer);
            PointerTarget.Tell(mDrags, Callbacks.DragEnd, Pointer);
        }
        else if (isMeant && (IsClicked(hit) || HasSlippedAway()))
        {
            HasMissed = false;
            PointerTarget.Tell(mClicks, Callbacks.PointerClick, Pointer);
        }
        (mReleases, mClicks, mDrags, mIsDragging) = (null, null, null, false);
        (Pointer.Pressed, Pointer.Dragged) = (null, null);
        Hover(IsMouse ? PointerTarget.At(at) : null);
    }

    internal void Hover(Node? hit)
    {
        Pointer.IsOverInterface = hit?.Rect != null;
        var enters = PointerTarget.Above(hit, Callbacks.PointerEnter);
        var exits = PointerTarget.Above(hit, Callbacks.PointerExit);
        if (exits != mExits)
        {
            var left = mExits;
            mExits = exits;
            PointerTarget.Tell(left, Callbacks.PointerExit, Pointer);
        }
        if (enters == mEntered) return;
        mEntered = enters;
        PointerTarget.Tell(enters, Callbacks.PointerEnter, Pointer);
    }

    bool IsClicked(Node? hit) => mClicks != null && PointerTarget.Above(hit, Callbacks.PointerClick) == mClicks;

    /// <summary>What the player has pressed moved on below his hand before he let go: he meant it all the same, unless something covers it now.</summary>
    bool HasSlippedAway() => StandsStill && mClicks.IsAlive() && IsClicked(PointerTarget.At(mClicks.ToWorld(mSpot)));

    void StartDrag()
    {
        mIsDragging = true;
        mClicks = null;
        Pointer.Dragged = mDrags;
        if (mDrags != mReleases)
        {
            // a list takes the drag from the card that was pressed: the card must not stay pressed
            var pressed = mReleases;
            mReleases = null;
            PointerTarget.Tell(pressed, Callbacks.PointerUp, Pointer);
        }
        PointerTarget.Tell(mDrags, Callbacks.DragStart, Pointer);
    }
}
