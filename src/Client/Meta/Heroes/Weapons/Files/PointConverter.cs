/*
 * Converts between a Vector3 and a JSON object, for properties that name this converter in an
 * attribute, such as WeaponData.spread.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Reads and writes a vector as an object with x, y and z.</summary>
sealed class PointConverter : JsonConverter<Vector3>
{
    public override Vector3 Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        // Consumes the whole object, nested values included, and leaves the reader on its closing
        // brace, where the serializer expects it.
        using var point = JsonDocument.ParseValue(ref reader);
        // A missing coordinate counts as 0: {"x":2} gives (2, 0, 0).
        float Coordinate(string name) => point.RootElement.TryGetProperty(name, out var coordinate) ? coordinate.GetSingle() : 0;
        return new(Coordinate("x"), Coordinate("y"), Coordinate("z"));
    }

    public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options)
    {
        writer.WriteStartObject();
        writer.WriteNumber("x", value.X);
        writer.WriteNumber("y", value.Y);
        writer.WriteNumber("z", value.Z);
        writer.WriteEndObject();
    }
}
