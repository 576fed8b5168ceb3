using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol;

namespace Client;

/// <summary>Reads members of type object as plain values, not as JSON elements.</summary>
sealed class CustomDataConverter : JsonConverter<object>
{
    public override object? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        using var value = JsonDocument.ParseValue(ref reader);
        return Json.ToValue(value.RootElement);
    }

    public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) => writer.WriteRawValue(Json.Write(value));
}
