namespace QZ_MiniTasks;

/// <summary>Something in a mini-game that a finger carries about.</summary>
public abstract class DraggableItem : Component
{
    const float kReturn = 0.5f;

    /// <summary>How near it comes to the edge of the screen.</summary>
    [Field] float mDragOffset = 45;

    Tween? mReturn;
    Vector2 mGrip;

    /// <summary>Where it was picked up, in its parent.</summary>
    protected Vector2 mInitialPos { get; private set; }
    public bool isDragged { get; private set; }

    protected static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;
    protected static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    protected virtual bool CanDrag => true;

    /// <summary>It stays in the hand as it was taken; else its middle comes into the hand.</summary>
    protected virtual bool KeepsGrip => false;

    /// <summary>What lies below it must notice the drop.</summary>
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
        // caught on its way back it still belongs where it came from
        if (mReturn is not { IsPlaying: true }) mInitialPos = Node.Position;
        // from now on only the hand moves it
        Tween.StopAll(Node);
        mGrip = KeepsGrip ? Node.WorldPosition - PlaceOf(p.Start) : default;
        Node.Index = int.MaxValue;
    }

    protected override void OnDrag(Pointer p)
    {
        if (isDragged) Node.WorldPosition = PlaceOf(p.Position) + mGrip;
    }

    Vector2 PlaceOf(Vector2 point) =>
        QZ_MiniTasksManager.GetDragPositionWithBoundaryRestriction(point, mDragOffset, mDragOffset, mDragOffset, mDragOffset);

    protected override void OnDragEnd(Pointer p)
    {
        if (!isDragged) return;
        isDragged = false;
        IsTouchable = true;
        Released(p);
    }

    protected abstract void PickedUp();

    /// <summary>After the drop, if there was one.</summary>
    protected abstract void Released(Pointer p);

    protected Tween GoBack(float time = kReturn) => mReturn = Node.MoveTo(mInitialPos.X, mInitialPos.Y, time);
}
