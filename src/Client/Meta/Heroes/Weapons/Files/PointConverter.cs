using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Reads a point written as x, y and z.</summary>
sealed class PointConverter : JsonConverter<Vector3>
{
    public override Vector3 Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        using var point = JsonDocument.ParseValue(ref reader);
        float Part(string name) => point.RootElement.TryGetProperty(name, out var part) ? part.GetSingle() : 0;
        return new(Part("x"), Part("y"), Part("z"));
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
