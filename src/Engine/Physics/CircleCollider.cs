/*
 * Makes one circle around the placed Offset, with Radius multiplied by the scale separately
 * because place converts only points.
 */
using nkast.Aether.Physics2D.Collision.Shapes;

namespace Engine;

/// <summary>A round collider.</summary>
public class CircleCollider : Collider
{
    public float Radius
    {
        get;
        set { field = value; Changed(); }
    } = 0.5f;

    internal override IEnumerable<Shape> CreateShapes(Func<System.Numerics.Vector2, System.Numerics.Vector2> place, float scale)
    {
        float radius = Radius * scale;
        // A radius below the smallest length gives no shape.
        return radius < Outlines.Smallest ? [] : [new CircleShape(radius, density: 1) { Position = place(Offset).ToPhysics() }];
    }
}
