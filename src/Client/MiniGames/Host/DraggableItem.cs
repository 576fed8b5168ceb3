namespace QZ_MiniTasks;

/// <summary>Base class for items of a mini-game that the player can drag.</summary>
public abstract class DraggableItem : Component
{
    const float kReturnTime = 0.5f;

    /// <summary>Distance from the edges of the screen at which a dragged item stops following the finger, in canvas units.</summary>
    [Field] float mDragOffset = 45;

    Tween? mReturn;
    Vector2 mGripOffset;

    /// <summary>Position to which <see cref="GoBack"/> moves the item, relative to its parent.</summary>
    protected Vector2 mInitialPos { get; private set; }
    public bool isDragged { get; private set; }

    protected static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;
    protected static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    protected virtual bool CanDrag => true;

    /// <summary>True if the item is held where it was touched. Otherwise its centre moves to the finger.</summary>
    protected virtual bool KeepsGrip => false;

    /// <summary>Whether the item receives touches. It doesn't while it is dragged, so that the drop reaches what lies below.</summary>
    protected bool IsTouchable { set => Node.Get<Touch>()!.Enabled = value; }

    protected override void OnDisabled()
    {
        if (isDragged) Node.Position = mInitialPos;
        isDragged = false;
        IsTouchable = true;
        mReturn?.Finish();
    }

    protected override void OnDragStart(Pointer p)
    {
        if (!CanDrag) return;
        isDragged = true;
        IsTouchable = false;
        PickedUp();
        // An item that is caught on its way back keeps its old position to return to.
        if (mReturn is not { IsPlaying: true }) mInitialPos = Node.Position;
        // Stops the return, so that only the finger moves the item.
        Tween.StopAll(Node);
        mGripOffset = KeepsGrip ? Node.WorldPosition - ClampToScreen(p.Start) : default;
        // Draws the item above its neighbours.
        Node.Index = int.MaxValue;
    }

    protected override void OnDrag(Pointer p)
    {
        if (isDragged) Node.WorldPosition = ClampToScreen(p.Position) + mGripOffset;
    }

    Vector2 ClampToScreen(Vector2 point) =>
        QZ_MiniTasksManager.GetDragPositionWithBoundaryRestriction(point, mDragOffset, mDragOffset, mDragOffset, mDragOffset);

    protected override void OnDragEnd(Pointer p)
    {
        if (!isDragged) return;
        isDragged = false;
        IsTouchable = true;
        Released(p);
    }

    /// <summary>Called when the player begins to drag. May move the item to another parent: <see cref="mInitialPos"/> is set afterwards.</summary>
    protected abstract void PickedUp();

    /// <summary>Called when the player lets go, after the <see cref="Component.OnDrop"/> of what lies below.</summary>
    protected abstract void Released(Pointer p);

    protected Tween GoBack(float time = kReturnTime) => mReturn = Node.MoveTo(mInitialPos.X, mInitialPos.Y, time);
}
