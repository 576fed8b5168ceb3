using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;

namespace Engine;

/// <summary>A collider with any number of corners: a filled area, or a line if it is open.</summary>
public class PolygonCollider : Collider
{
    public Vector2[] Points
    {
        get;
        set { field = value; Changed(); }
    } = [];

    public bool Open
    {
        get;
        set { field = value; Changed(); }
    }

    internal override IEnumerable<Shape> CreateShapes(Func<Vector2, Vector2> place, float scale)
    {
        var corners = Points.Select(p => place(p + Offset)).ToArray();
        return Open ? Outlines.Line(corners) : Outlines.Filled(corners);
    }
}
