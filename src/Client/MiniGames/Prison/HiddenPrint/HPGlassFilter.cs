namespace JB_MiniTasks.HiddenPrint;

/// <summary>The magnifying glass, through which the hidden marks are seen.</summary>
public sealed class HPGlassFilter : Component
{
    static readonly Vector2 sStartPosition = new(100, -100);

    [Field] Node HiddenMapImage = null!, VisibleMap = null!, m_draggableArea = null!;

    Vector2 mGripOffset;

    /// <summary>Called with true when the lens reaches a mark, and with false when the lens leaves the mark.</summary>
    public Action<bool, Node>? OnObjectDetected { get; set; }
    public bool mCanMove { get; set; }

    protected override void OnEnabled()
    {
        mCanMove = false;
        InitializePos();
    }

    void InitializePos() => MoveTo(sStartPosition);

    protected override void OnDragStart(Pointer p) => mGripOffset = Node.WorldPosition - p.Start;

    protected override void OnDrag(Pointer p)
    {
        if (mCanMove) MoveTo(Node.Parent!.ToLocal(p.Position + mGripOffset));
    }

    protected override void OnTriggerEnter(Collider other) => OnObjectDetected?.Invoke(true, other.Node);
    protected override void OnTriggerLeave(Collider other) => OnObjectDetected?.Invoke(false, other.Node);

    void MoveTo(Vector2 place)
    {
        var limit = (m_draggableArea.Rect!.Size - Rect.Size) / 2;
        Node.Position = Vector2.Clamp(place, -limit, limit);
        // The hidden marks are children of the glass, so that only those under it are visible. They must not move with it.
        HiddenMapImage.WorldPosition = VisibleMap.WorldPosition;
    }
}
