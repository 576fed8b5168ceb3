namespace JB_MiniTasks.HiddenPrint;

/// <summary>The lens: what lies hidden shows only through it.</summary>
public sealed class HPGlassFilter : Component
{
    static readonly Vector2 sRest = new(100, -100);

    [Field] Node HiddenMapImage = null!, VisibleMap = null!, m_draggableArea = null!;

    Vector2 mGrip;

    /// <summary>It came over something, or left it.</summary>
    public Action<bool, Node>? OnObjectDetected { get; set; }
    public bool mCanMove { get; set; }

    protected override void OnEnabled()
    {
        mCanMove = false;
        InitializePos();
    }

    void InitializePos() => MoveTo(sRest);

    protected override void OnDragStart(Pointer p) => mGrip = Node.WorldPosition - p.Start;

    protected override void OnDrag(Pointer p)
    {
        if (mCanMove) MoveTo(Node.Parent!.ToLocal(p.Position + mGrip));
    }

    protected override void OnTriggerEnter(Collider other) => OnObjectDetected?.Invoke(true, other.Node);
    protected override void OnTriggerLeave(Collider other) => OnObjectDetected?.Invoke(false, other.Node);

    void MoveTo(Vector2 place)
    {
        var room = (m_draggableArea.Rect!.Size - Rect.Size) / 2;
        Node.Position = Vector2.Clamp(place, -room, room);
        HiddenMapImage.WorldPosition = VisibleMap.WorldPosition;
    }
}
