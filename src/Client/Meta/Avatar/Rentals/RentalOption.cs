using System.Text.Json.Serialization;

namespace Client;

/// <summary>One way to rent a thing.</summary>
public sealed class RentalOption
{
    [JsonPropertyName("tp")] public RentalType Type { get; set; }
    [JsonPropertyName("c")] public string CurrencyType { get; set; } = "";
    [JsonPropertyName("v")] public int Value { get; set; }

    /// <summary>So often on this computer; 0: as often as the server allows.</summary>
    [JsonPropertyName("max")] public int MaxAllowed { get; set; }
}
