/*
 * Keeps the speeds, flags and current vectors of a walking ability as plain properties, so a value
 * that is set is stored without a check.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Walking : Ability
{
    public float Speed { get; set; }
    public float ContextSpeed { get; set; }
    public float SpeedMultiplier { get; set; }
    public float ShootingSpeed { get; set; }
    public bool Forbidden { get; set; }
    public bool ByScript { get; set; }
    public Vector2 Movement { get; set; }
    public Vector2 Velocity { get; set; }
    public void Reset() => throw new NotImplementedException();
}
