namespace Client;

/// <summary>An arrow that points from one vent to another, and moves the player there.</summary>
public sealed class VentArrow : Component
{
    VentScript prentVentScript = null!;
    int targetVent;

    /// <summary>The direction of the arrow.</summary>
    public Vector2 Way => new(MathF.Cos(Node.Angle * MathF.PI / 180), MathF.Sin(Node.Angle * MathF.PI / 180));

    public void Point(VentScript from, int target, float angle)
    {
        prentVentScript = from;
        targetVent = target;
        Node.Angle = angle;
    }

    protected override void OnPointerClick(Pointer p) => Follow();

    public void Follow()
    {
        if (VentManager.Instance is not { isVenting: true, ignoreVentAction: false } vents || vents.Find(targetVent) is not { } next) return;
        prentVentScript.ResetVent();
        next.MoveWhenInVent();
    }
}
