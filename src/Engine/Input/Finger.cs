using System.Numerics;

namespace Engine;

/// <summary>State of one pointer, the mouse or a finger. Calls the pointer callbacks of the nodes that it points to, presses or drags.</summary>
sealed class Finger(int id)
{
    /// <summary>Canvas units that a pressed pointer must move to begin a drag.</summary>
    const float kDragDistance = 10;

    /// <summary>Real pixels that a hand may move by accident during a click. In a small window they can be more than <see cref="kDragDistance"/>.</summary>
    const float kTremor = 6;

    Node? mEnterTarget, mExitTarget;
    Node? mUpTarget, mClickTarget, mDragTarget;

    /// <summary>Where the click target was pressed, in its own coordinates.</summary>
    Vector2 mPressPoint;
    bool mIsDragging;

    internal int Id => id;
    internal Pointer Pointer { get; } = new();

    /// <summary>
    /// True if the last press was on a button but hasn't clicked it, for example because the button has disappeared or was covered before the release. Buttons
    /// that react to the press itself don't count.
    /// </summary>
    internal bool HasMissed { get; private set; }

    /// <summary>True for the mouse, which can hover. A finger is gone after its release.</summary>
    internal bool IsMouse => id == 0;

    bool StandsStill => Vector2.Distance(Pointer.Start, Pointer.Position) <= Math.Max(kDragDistance, kTremor / Screen.PixelScale);

    internal void BeginFrame()
    {
        Pointer.WentDown = false;
        Pointer.WentUp = false;
        Pointer.Delta = default;
    }

    internal void Move(Vector2 to)
    {
        Pointer.Delta = to - Pointer.Position;
        Pointer.Position = to;
        if (!Pointer.IsDown || mDragTarget == null) return;
        if (!mIsDragging)
        {
            if (StandsStill) return;
            StartDrag();
        }
        PointerTarget.Tell(mDragTarget, Callbacks.Drag, Pointer);
    }

    internal void Press(Vector2 at, Node? hit)
    {
        Pointer.Position = at;
        Pointer.Start = at;
        Pointer.Delta = default;
        Pointer.IsDown = true;
        Pointer.WentDown = true;
        Hover(hit);
        var downTarget = PointerTarget.Above(hit, Callbacks.PointerDown);
        mUpTarget = PointerTarget.Above(hit, Callbacks.PointerUp);
        mClickTarget = PointerTarget.Above(hit, Callbacks.PointerClick);
        mPressPoint = mClickTarget?.ToLocal(at) ?? default;
        bool reactsOnlyToClick = mClickTarget?.Get<Button>() is { AtOnce: false, Pressed: null };
        // Such a press counts as missed until its release clicks the button.
        HasMissed = reactsOnlyToClick;
        mDragTarget = PointerTarget.Above(hit, Callbacks.DragStart | Callbacks.Drag | Callbacks.DragEnd);
        Pointer.Pressed = downTarget ?? mClickTarget ?? hit;
        PointerTarget.Tell(downTarget, Callbacks.PointerDown, Pointer);
    }

    /// <param name="isMeant">False if the system has ended the press instead of the player. Then nothing is clicked or dropped.</param>
    internal void Release(Vector2 at, bool isMeant = true)
    {
        if (!Pointer.IsDown) return;
        if (at != Pointer.Position) Move(at);
        Pointer.IsDown = false;
        Pointer.WentUp = true;
        PointerTarget.Tell(mUpTarget, Callbacks.PointerUp, Pointer);
        var hit = PointerTarget.At(at);
        if (mIsDragging)
        {
            if (isMeant) PointerTarget.Tell(PointerTarget.Above(hit, Callbacks.Drop), Callbacks.Drop, Pointer);
            PointerTarget.Tell(mDragTarget, Callbacks.DragEnd, Pointer);
        }
        else if (isMeant && (IsClicked(hit) || HasSlippedAway()))
        {
            HasMissed = false;
            PointerTarget.Tell(mClickTarget, Callbacks.PointerClick, Pointer);
        }
        mUpTarget = null;
        mClickTarget = null;
        mDragTarget = null;
        mIsDragging = false;
        Pointer.Pressed = null;
        Pointer.Dragged = null;
        // The callbacks may have changed what is under the pointer.
        Hover(IsMouse ? PointerTarget.At(at) : null);
    }

    internal void Hover(Node? hit)
    {
        Pointer.IsOverInterface = hit?.Rect != null;
        var newEnterTarget = PointerTarget.Above(hit, Callbacks.PointerEnter);
        var newExitTarget = PointerTarget.Above(hit, Callbacks.PointerExit);
        if (newExitTarget != mExitTarget)
        {
            var oldExitTarget = mExitTarget;
            mExitTarget = newExitTarget;
            PointerTarget.Tell(oldExitTarget, Callbacks.PointerExit, Pointer);
        }
        if (newEnterTarget == mEnterTarget) return;
        mEnterTarget = newEnterTarget;
        PointerTarget.Tell(newEnterTarget, Callbacks.PointerEnter, Pointer);
    }

    bool IsClicked(Node? hit) => mClickTarget != null && PointerTarget.Above(hit, Callbacks.PointerClick) == mClickTarget;

    /// <summary>Whether the pressed node has moved away from under a pointer that stood still, and isn't covered now. It is clicked all the same.</summary>
    bool HasSlippedAway() => StandsStill && mClickTarget.IsAlive() && IsClicked(PointerTarget.At(mClickTarget.ToWorld(mPressPoint)));

    void StartDrag()
    {
        mIsDragging = true;
        mClickTarget = null;
        Pointer.Dragged = mDragTarget;
        if (mDragTarget != mUpTarget)
        {
            // Another node takes over the drag, such as the list around a pressed card. The card must not stay pressed.
            var released = mUpTarget;
            mUpTarget = null;
            PointerTarget.Tell(released, Callbacks.PointerUp, Pointer);
        }
        PointerTarget.Tell(mDragTarget, Callbacks.DragStart, Pointer);
    }
}
