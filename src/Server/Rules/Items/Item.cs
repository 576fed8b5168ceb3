using System.Text.Json.Serialization;

namespace Server;

public sealed record Item
{
    public required string Id { get; init; }
    [JsonPropertyName("tp")] public required string Kind { get; init; }
    [JsonPropertyName("rty")] public string Rarity { get; init; } = "common";
    [JsonPropertyName("co")] public IReadOnlyList<Price> Prices { get; init; } = [];

    /// <summary>What one piece is worth, depending on its kind: for example coins in a pack, or seconds of a speed-up.</summary>
    [JsonPropertyName("va")] public int Value { get; init; } = 1;

    /// <summary>Ids of the heroes to whom the item belongs; empty if it isn't for certain heroes.</summary>
    [JsonPropertyName("at")] public IReadOnlyList<string> For { get; init; } = [];
    [JsonPropertyName("ul_cnd")] public IReadOnlyList<ItemCondition> Conditions { get; init; } = [];

    /// <summary>The price in this currency; null if the item isn't sold for it.</summary>
    public int? PriceIn(string currency) => Prices.FirstOrDefault(price => price.Currency == currency) is { } price ? (int)Math.Ceiling(price.Amount) : null;
}
