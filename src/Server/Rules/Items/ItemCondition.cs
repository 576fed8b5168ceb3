using System.Text.Json.Serialization;

namespace Server;

/// <summary>What must be reached before an item can be bought: a level of its hero, or a number of a statistic.</summary>
public sealed record ItemCondition([property: JsonPropertyName("hlvl")] int HeroLevel, string? Key, int Value);
