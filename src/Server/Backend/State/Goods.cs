using System.Text.Json.Serialization;

namespace Server;

/// <summary>A quantity of one item, as the tables contain it.</summary>
public readonly record struct Goods([property: JsonPropertyName("id")] string Id, [property: JsonPropertyName("qt")] int Quantity);
