/*
 * Holds the data of a shot; Look and HitGround start as null, so check both before use.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Projectile : Component
{
    public string OwnerId { get; set; } = "";
    public Vector2 Direction { get; set; }
    public float Speed { get; set; }
    public float Lifetime { get; set; }
    public Graphic? Look { get; set; }
    public Action<string>? HitGround { get; set; }
}
