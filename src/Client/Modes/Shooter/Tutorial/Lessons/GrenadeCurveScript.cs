using ThrowableWeaponSystem;

namespace Client;

/// <summary>Shows how a grenade would fly, as an arc on the side to which the player's hero looks.</summary>
public sealed class GrenadeCurveScript : Component
{
    const int kDotCount = 12;

    /// <summary>Distance of <see cref="txtPlayerName"/> above the top of the arc. Despite its name, this label says how to aim.</summary>
    const float kNameDistance = 0.8f;

    [Field] DottedLine mGrenadeCurve = null!;
    [Field] Label txtPlayerName = null!;

    /// <summary>Length and height of the arc.</summary>
    [Field] Vector2 mSize;

    Facing? mFacing;

    public void ShowCurve() => Node.Active = true;

    public void HideCurve() => Node.Active = false;

    protected override void OnEnabled() => mFacing = Node.GetAbove<Character>()?.FindAbility<Facing>();

    protected override void OnLateFrame()
    {
        bool looksLeft = mFacing is { Direction.X: < 0 };
        var size = mSize with { X = looksLeft ? -mSize.X : mSize.X };
        txtPlayerName.Node.Position = new(size.X / 2, size.Y + kNameDistance);
        mGrenadeCurve.Points.Clear();
        // The dots move along the arc.
        float flow = (float)(Clock.Now % 1);
        for (int i = 0; i < kDotCount; i++)
        {
            float t = (i + flow) / kDotCount;
            // A parabola that rises from 0 to 1 and falls back to 0.
            float height = 4 * t * (1 - t);
            mGrenadeCurve.Points.Add(Node.WorldPosition + size * new Vector2(t, height));
        }
    }
}
