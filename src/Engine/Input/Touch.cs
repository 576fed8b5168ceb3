using System.Numerics;

namespace Engine;

/// <summary>Area in which its node can be touched, whatever is drawn there: a box, or a circle if it has a radius.</summary>
public class Touch : Component
{
    public Vector2 Offset { get; set; }
    public Vector2 Size { get; set; }
    public float Radius { get; set; }

    /// <summary>False to ignore touches. They still don't reach what lies behind.</summary>
    public bool Interactable { get; set; } = true;

    public Action? Tapped { get; set; }
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }

    public bool IsPressed { get; private set; }

    internal bool Covers(Vector2 point)
    {
        var at = Node.ToLocal(point) - Offset;
        return Radius > 0 ? at.LengthSquared() <= Radius * Radius : MathF.Abs(at.X) <= Size.X / 2 && MathF.Abs(at.Y) <= Size.Y / 2;
    }

    protected override void OnDisabled() => LetGo();

    protected override void OnPointerDown(Pointer p)
    {
        if (!Interactable || IsPressed) return;
        IsPressed = true;
        Safely.Call(Pressed);
    }

    protected override void OnPointerUp(Pointer p) => LetGo();

    protected override void OnPointerClick(Pointer p)
    {
        if (Interactable) Safely.Call(Tapped);
    }

    void LetGo()
    {
        if (!IsPressed) return;
        IsPressed = false;
        Safely.Call(Released);
    }
}
