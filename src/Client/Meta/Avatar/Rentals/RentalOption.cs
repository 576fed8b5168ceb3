using System.Text.Json.Serialization;

namespace Client;

/// <summary>One way to pay for renting an item.</summary>
public sealed class RentalOption
{
    [JsonPropertyName("tp")] public RentalType Type { get; set; }
    [JsonPropertyName("c")] public string CurrencyType { get; set; } = "";
    [JsonPropertyName("v")] public int Value { get; set; }

    /// <summary>Limit for <see cref="RentalItem.NumTimesRented"/>; 0 for none. Only <see cref="RentalItem.IsRentalAllowedForType"/> checks it.</summary>
    [JsonPropertyName("max")] public int MaxAllowed { get; set; }
}
