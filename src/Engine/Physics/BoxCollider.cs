/*
 * Places the four corners, half of Size to each side of Offset, and lets Outlines build the
 * shapes, so a box without area has none.
 */
using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;

namespace Engine;

/// <summary>A rectangular collider.</summary>
public class BoxCollider : Collider
{
    public Vector2 Size
    {
        get;
        set { field = value; Changed(); }
    } = Vector2.One;

    internal override IEnumerable<Shape> CreateShapes(Func<Vector2, Vector2> place, float scale)
    {
        Vector2 h = Size / 2;
        return Outlines.Filled([place(Offset - h), place(Offset + new Vector2(h.X, -h.Y)), place(Offset + h), place(Offset + new Vector2(-h.X, h.Y))]);
    }
}
