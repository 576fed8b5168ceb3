using System.Text.Json.Serialization;

namespace Server;

/// <summary>One entry of the catalogue.</summary>
public sealed record Item
{
    public required string Id { get; init; }
    [JsonPropertyName("tp")] public required string Kind { get; init; }
    [JsonPropertyName("rty")] public string Rarity { get; init; } = "common";
    [JsonPropertyName("co")] public IReadOnlyList<Price> Prices { get; init; } = [];

    /// <summary>What one piece is worth: coins in a pack, seconds of a speed-up, points.</summary>
    [JsonPropertyName("va")] public int Value { get; init; } = 1;

    [JsonPropertyName("at")] public IReadOnlyList<string> For { get; init; } = [];
    [JsonPropertyName("ul_cnd")] public IReadOnlyList<ItemCondition> Conditions { get; init; } = [];

    /// <summary>The price in a currency; null when it is not sold for it.</summary>
    public int? PriceIn(string currency) => Prices.FirstOrDefault(price => price.Currency == currency) is { } price ? (int)Math.Ceiling(price.Amount) : null;
}
