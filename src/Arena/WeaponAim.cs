/*
 * Holds how a weapon is aimed. While AutoAim has a target, it sets Control to Script and writes
 * the way to that target into CurrentAim in each frame.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class WeaponAim : Component
{
    public AimControl Control { get; set; }
    public RotationMode RotationMode { get; set; }
    public float RotationSpeed { get; set; }
    public float MinimumAngle { get; set; }
    public float MaximumAngle { get; set; }
    public Vector2 CurrentAim { get; set; }
    public Vector2 Direction { get; set; }
    public bool FacesRight { get; set; }
    public void Recompute() => throw new NotImplementedException();
}
