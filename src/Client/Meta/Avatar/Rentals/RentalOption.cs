using System.Text.Json.Serialization;

namespace Client;

/// <summary>One way to pay for renting an item.</summary>
public sealed class RentalOption
{
    [JsonPropertyName("tp")] public RentalType Type { get; set; }
    [JsonPropertyName("c")] public string CurrencyType { get; set; } = "";
    [JsonPropertyName("v")] public int Value { get; set; }

    /// <summary>
    /// Number of rentals on this computer that <see cref="RentalItem.IsRentalAllowedForType"/> allows; 0 for any number. Renting an item doesn't check this
    /// limit.
    /// </summary>
    [JsonPropertyName("max")] public int MaxAllowed { get; set; }
}
