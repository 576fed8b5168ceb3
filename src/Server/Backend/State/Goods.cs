using System.Text.Json.Serialization;

namespace Server;

/// <summary>So many of one item, as the tables write it.</summary>
public readonly record struct Goods([property: JsonPropertyName("id")] string Id, [property: JsonPropertyName("qt")] int Quantity);
