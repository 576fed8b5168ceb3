/*
 * Converts points between Vector2 and a JSON array of two numbers; MapLayout registers it in its
 * options, so it also serves points nested in lists and dictionaries.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>Reads a point written as [x, y].</summary>
sealed class MapPointReader : JsonConverter<Vector2>
{
    public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var numbers = JsonSerializer.Deserialize<float[]>(ref reader, options);
        // A null array fails the pattern too, so it is rejected like [1] or [1, 2, 3].
        if (numbers is not { Length: 2 }) throw new JsonException("a point has two numbers");
        return new Vector2(numbers[0], numbers[1]);
    }

    public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new[] { value.X, value.Y }, options);
}
