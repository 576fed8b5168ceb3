using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>A shape that can be carved. All positions are in units of the biscuit, from the biscuit's lower left corner.</summary>
public sealed class Shape
{
    static readonly Vector2[] sFinishCorners = [new(-9, -9), new(9, -9), new(9, 9), new(-9, 9)];

    public HoneycombShape honeycombShape;

    /// <summary>The position at which the pin begins.</summary>
    public Vector2 start;
    public Vector2[] inner = [], outer = [];

    /// <summary>The position that the pin has to reach at the end.</summary>
    public Vector2 finish;
    public Sprite Base = null!, Outline = null!, BaseWithOutline = null!;

    /// <summary>The shape after it has been carved out.</summary>
    public Sprite done = null!;

    /// <summary>Share of the surface, from 0 to 1, that has to be carved before the finish counts.</summary>
    public float ThreshholdValue;
    public Node CrackImageGroup = null!;

    Vector2[]? mGroove;

    public CCCollisionScript InnerCollider => field ??= new(ColliderType.Inner, inner);
    public CCCollisionScript OuterCollider => field ??= new(ColliderType.Outer, outer);
    public CCCollisionScript FinishCollider => field ??= new(ColliderType.Finish, [.. sFinishCorners.Select(corner => finish + corner)]);

    /// <summary>The corners along the middle of the groove, from the one where the pin begins.</summary>
    public Vector2[] Groove => mGroove ??= MakeGroove();

    Vector2[] MakeGroove()
    {
        var middle = Array.ConvertAll(outer, MiddleBetweenEdges);
        int first = Enumerable.Range(0, middle.Length).MinBy(corner => Vector2.DistanceSquared(middle[corner], start));
        return [.. middle.Skip(first), .. middle.Take(first)];
    }

    /// <summary>The point halfway between a corner of the outer edge and the nearest one of the inner edge.</summary>
    Vector2 MiddleBetweenEdges(Vector2 outerCorner)
    {
        var innerCorner = inner.MinBy(corner => Vector2.DistanceSquared(corner, outerCorner));
        return (outerCorner + innerCorner) / 2;
    }
}
