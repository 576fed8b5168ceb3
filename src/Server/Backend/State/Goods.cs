using System.Text.Json.Serialization;

namespace Server;

/// <summary>A quantity of one item. The JSON names are those in the tables of `rules`.</summary>
public readonly record struct Goods([property: JsonPropertyName("id")] string Id, [property: JsonPropertyName("qt")] int Quantity);
