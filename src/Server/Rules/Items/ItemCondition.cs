using System.Text.Json.Serialization;

namespace Server;

/// <summary>What a player must reach to unlock or buy an item: a level of its hero or, if there is a `Key`, a value of that statistic.</summary>
public sealed record ItemCondition([property: JsonPropertyName("hlvl")] int HeroLevel, string? Key, int Value);
