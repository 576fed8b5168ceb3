using Protocol.Rooms;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>One shape that can be cut out. Its outlines are counted in the biscuit's own units, from its lower left corner.</summary>
public sealed class Shape
{
    static readonly Vector2[] sFinish = [new(-9, -9), new(9, -9), new(9, 9), new(-9, 9)];

    public HoneycombShape honeycombShape;

    /// <summary>Where the pin begins.</summary>
    public Vector2 start;
    public Vector2[] inner = [], outer = [];

    /// <summary>The cut is whole when the pin comes back here.</summary>
    public Vector2 finish;
    public Sprite Base = null!, Outline = null!, BaseWithOutline = null!;

    /// <summary>Its face, once it is out.</summary>
    public Sprite done = null!;
    public float ThreshholdValue;
    public Node CrackImageGroup = null!;

    Vector2[]? mGroove;

    public CCCollisionScript InnerCollider => field ??= new(ColliderType.Inner, inner);
    public CCCollisionScript OuterCollider => field ??= new(ColliderType.Outer, outer);
    public CCCollisionScript FinishCollider => field ??= new(ColliderType.Finish, [.. sFinish.Select(corner => finish + corner)]);

    /// <summary>The middle of the groove, once round from where the pin begins.</summary>
    public Vector2[] Groove => mGroove ??= MakeGroove();

    Vector2[] MakeGroove()
    {
        var middle = outer.Select(corner => (corner + inner.MinBy(near => Vector2.DistanceSquared(near, corner))) / 2).ToArray();
        int first = Enumerable.Range(0, middle.Length).MinBy(corner => Vector2.DistanceSquared(middle[corner], start));
        return [.. middle.Skip(first), .. middle.Take(first)];
    }
}
