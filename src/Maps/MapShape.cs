using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A convex shape on a map: a wall, a floor or a part of a room.</summary>
[JsonConverter(typeof(Reader))]
public sealed class MapShape
{
    readonly Vector2[] mCorners;

    /// <param name="corners">Corners in their order round the shape, in either direction.</param>
    public MapShape(params Vector2[] corners)
    {
        if (corners.Length < 3) throw new ArgumentException("a shape needs three corners");
        mCorners = Winding(corners) < 0 ? corners.Reverse().ToArray() : corners;
        var low = corners[0];
        var high = corners[0];
        foreach (var corner in corners)
        {
            low = Vector2.Min(low, corner);
            high = Vector2.Max(high, corner);
        }
        Bounds = new MapBox(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        IsBox = corners.Length == 4 && corners.All(corner => IsOnSide(corner) && IsOnTopOrBottom(corner));

        bool IsOnSide(Vector2 corner) => corner.X == low.X || corner.X == high.X;
        bool IsOnTopOrBottom(Vector2 corner) => corner.Y == low.Y || corner.Y == high.Y;
    }

    public MapShape(MapBox box) : this(new(box.X, box.Y), new(box.Right, box.Y), new(box.Right, box.Top), new(box.X, box.Top)) { }

    /// <summary>Corners in counter-clockwise order.</summary>
    public IReadOnlyList<Vector2> Corners => mCorners;
    public MapBox Bounds { get; }
    public bool IsBox { get; }

    public bool Contains(Vector2 point)
    {
        if (!Bounds.Contains(point)) return false;
        if (IsBox) return true;
        for (int i = 0; i < mCorners.Length; i++)
        {
            var edge = Next(i) - mCorners[i];
            bool isOutside = Cross(edge, point - mCorners[i]) < 0;
            if (isOutside) return false;
        }
        return true;
    }

    /// <summary>Distance from a point to the shape; 0 if the point is inside.</summary>
    public float DistanceTo(Vector2 point)
    {
        if (IsBox)
        {
            var beside = MathF.Max(0, MathF.Max(Bounds.X - point.X, point.X - Bounds.Right));
            var aboveOrBelow = MathF.Max(0, MathF.Max(Bounds.Y - point.Y, point.Y - Bounds.Top));
            return new Vector2(beside, aboveOrBelow).Length();
        }
        if (Contains(point)) return 0;
        var nearest = float.MaxValue;
        for (int i = 0; i < mCorners.Length; i++) nearest = MathF.Min(nearest, Distance(point, mCorners[i], Next(i)));
        return nearest;
    }

    /// <summary>Least distance between a straight path and the shape; 0 if the path crosses it.</summary>
    public float DistanceTo(Vector2 from, Vector2 to)
    {
        if (Contains(from) || Enters(from, to) is not null) return 0;
        var nearest = MathF.Min(DistanceTo(from), DistanceTo(to));
        // Two segments that don't cross are closest at an end of one of them.
        foreach (var corner in mCorners) nearest = MathF.Min(nearest, Distance(corner, from, to));
        return nearest;
    }

    /// <summary>Share of a straight path at which it enters the shape from outside; null if it never does.</summary>
    public float? Enters(Vector2 from, Vector2 to)
    {
        var way = to - from;
        // The line of each edge cuts off the part of the path outside it. What is left at the end lies inside the shape.
        float enter = float.NegativeInfinity, leave = 1;
        for (int i = 0; i < mCorners.Length; i++)
        {
            var edge = Next(i) - mCorners[i];
            // The height above the edge is negative outside, and the slope is positive if the path leads inwards.
            float height = Cross(edge, from - mCorners[i]), slope = Cross(edge, way);
            if (slope == 0)
            {
                // The path is parallel to the edge: all of it lies outside, or nothing is cut off.
                if (height < 0) return null;
                continue;
            }
            var at = -height / slope;
            if (slope > 0) enter = MathF.Max(enter, at);
            else leave = MathF.Min(leave, at);
            if (enter > leave) return null;
        }
        // A negative share means that the path begins inside the shape, or leads away from it.
        return enter >= 0 ? enter : null;
    }

    Vector2 Next(int i) => mCorners[i + 1 == mCorners.Length ? 0 : i + 1];

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Returns a positive number if the corners are in counter-clockwise order, a negative one if they are in clockwise order.</summary>
    static float Winding(Vector2[] corners)
    {
        float area = 0;
        for (int i = 0; i < corners.Length; i++) area += Cross(corners[i], corners[(i + 1) % corners.Length]);
        return area;
    }

    /// <summary>Distance from a point to the nearest point of a straight path.</summary>
    static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var squaredLength = way.LengthSquared();
        var shareToNearest = squaredLength == 0 ? 0 : Math.Clamp(Vector2.Dot(point - from, way) / squaredLength, 0, 1);
        return Vector2.Distance(point, from + way * shareToNearest);
    }

    sealed class Reader : JsonConverter<MapShape>
    {
        public override MapShape Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var numbers = JsonSerializer.Deserialize<float[]>(ref reader, options) ?? [];
            if (numbers.Length == 4) return new MapShape(new MapBox(numbers[0], numbers[1], numbers[2], numbers[3]));
            if (numbers.Length < 6 || numbers.Length % 2 != 0) throw new JsonException("a shape is a box of four numbers or three corners and more");
            return new MapShape(numbers.Chunk(2).Select(c => new Vector2(c[0], c[1])).ToArray());
        }

        public override void Write(Utf8JsonWriter writer, MapShape value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value.Corners.SelectMany(c => new[] { c.X, c.Y }), options);
    }
}
