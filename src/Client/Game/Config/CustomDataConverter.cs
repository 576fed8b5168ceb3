using System.Text.Json;
using System.Text.Json.Serialization;
using Protocol;

namespace Client;

/// <summary>Members that may hold anything get plain values instead of JSON elements.</summary>
sealed class CustomDataConverter : JsonConverter<object>
{
    public override object? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        using var value = JsonDocument.ParseValue(ref reader);
        return Json.ToValue(value.RootElement);
    }

    public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) => writer.WriteRawValue(Json.Write(value));
}
