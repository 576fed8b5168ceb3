using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A rectangle on a map. X and Y are its lower left corner.</summary>
[JsonConverter(typeof(Reader))]
public readonly record struct MapBox(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Middle => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);

    /// <summary>
    /// Distance from a figure's middle to the middle of the box, less half the width of the box. So wide things can be reached from farther away.
    /// </summary>
    public float ReachFrom(Vector2 middle) => Vector2.Distance(middle, Middle) - Width / 2;

    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;

    /// <summary>Whether the two boxes are the same except for rounding errors.</summary>
    public bool IsNearlyEqualTo(MapBox other) => Vector2.Distance(Middle, other.Middle) + Vector2.Distance(Size, other.Size) < 0.01f;

    public MapBox Grown(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    sealed class Reader : JsonConverter<MapBox>
    {
        public override MapBox Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var numbers = JsonSerializer.Deserialize<float[]>(ref reader, options);
            if (numbers is not { Length: 4 }) throw new JsonException("a box has four numbers: x, y, width, height");
            return new MapBox(numbers[0], numbers[1], numbers[2], numbers[3]);
        }

        public override void Write(Utf8JsonWriter writer, MapBox value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new[] { value.X, value.Y, value.Width, value.Height }, options);
    }
}
