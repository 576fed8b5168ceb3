using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A stat change that an upgrade makes: its kind, the weapon that it applies to, and the amount.</summary>
public sealed class LinkedMod
{
    /// <summary>Values of <see cref="AppliedTo"/> for the hero's weapons.</summary>
    public const string Primary = "p", Secondary = "s";

    [JsonPropertyName("mid")] public string ModElementId { get; set; } = "";

    /// <summary>The weapon whose stat changes; empty if it is a stat of the hero.</summary>
    [JsonPropertyName("attp")] public string AppliedTo { get; set; } = "";

    /// <summary>The amount, as a number or as text.</summary>
    [JsonPropertyName("va")] public JsonElement ValueObject { get; set; }

    [JsonIgnore]
    public float Value => ValueObject.ValueKind switch
    {
        JsonValueKind.Number => ValueObject.GetSingle(),
        JsonValueKind.String when float.TryParse(ValueObject.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) => value,
        _ => 0,
    };
}
