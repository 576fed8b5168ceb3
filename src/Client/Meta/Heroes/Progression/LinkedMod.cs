using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>What a step changes, on which weapon, by how much.</summary>
public sealed class LinkedMod
{
    public const string Primary = "p";

    [JsonPropertyName("mid")] public string ModElementId { get; set; } = "";
    [JsonPropertyName("attp")] public string AppliedTo { get; set; } = "";

    /// <summary>A number, or a text with one.</summary>
    [JsonPropertyName("va")] public JsonElement ValueObject { get; set; }

    [JsonIgnore]
    public float Value => ValueObject.ValueKind switch
    {
        JsonValueKind.Number => ValueObject.GetSingle(),
        JsonValueKind.String when float.TryParse(ValueObject.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) => value,
        _ => 0,
    };
}
