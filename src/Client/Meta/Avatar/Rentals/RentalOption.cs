using System.Text.Json.Serialization;

namespace Client;

/// <summary>One way to pay for renting an item.</summary>
public sealed class RentalOption
{
    [JsonPropertyName("tp")] public RentalType Type { get; set; }
    [JsonPropertyName("c")] public string CurrencyType { get; set; } = "";
    [JsonPropertyName("v")] public int Value { get; set; }

    /// <summary>How often the item may be rented on this computer; 0 for any number. See <see cref="RentalItem.IsRentalAllowedForType"/>.</summary>
    [JsonPropertyName("max")] public int MaxAllowed { get; set; }
}
