using Protocol.Rooms;

namespace Client;

/// <summary>One shape that can be cut out. Its outlines are counted in the mask's units, from its lower left corner.</summary>
public sealed class Shape
{
    public HoneycombShape honeycombShape;

    /// <summary>Where the pin begins.</summary>
    public Vector2 start;
    public Vector2[] inner = [], outer = [];

    /// <summary>The cut is whole when the pin comes back here.</summary>
    public Vector2 finish;
    public Sprite Base = null!, Outline = null!, BaseWithOutline = null!;
    public float ThreshholdValue;
    public Node CrackImageGroup = null!;

    const float kFinish = 9;

    Vector2[]? mGroove;

    /// <summary>The middle of the groove, once round from where the pin begins.</summary>
    public Vector2[] Groove => mGroove ??= MakeGroove();

    /// <summary>The groove lies between the two outlines.</summary>
    public bool IsInGroove(Vector2 at) => Contains(outer, at) && !Contains(inner, at);

    public bool IsAtFinish(Vector2 at) => MathF.Abs(at.X - finish.X) <= kFinish && MathF.Abs(at.Y - finish.Y) <= kFinish;

    Vector2[] MakeGroove()
    {
        var middle = outer.Select(corner => (corner + inner.MinBy(near => Vector2.DistanceSquared(near, corner))) / 2).ToArray();
        int first = Enumerable.Range(0, middle.Length).MinBy(corner => Vector2.DistanceSquared(middle[corner], start));
        return [.. middle.Skip(first), .. middle.Take(first)];
    }

    static bool Contains(Vector2[] corners, Vector2 at)
    {
        bool isInside = false;
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            if (a.Y > at.Y != b.Y > at.Y && at.X < (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y) + a.X) isInside = !isInside;
        }
        return isInside;
    }
}
