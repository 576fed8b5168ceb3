using System.Text.Json.Serialization;

namespace Server;

/// <summary>One step of a hero's upgrade tree, such as a better value or the next level.</summary>
public sealed record UpgradeNode
{
    [JsonIgnore] public string Hero { get; init; } = "";
    [JsonPropertyName("info")] public required string Item { get; init; }
    [JsonPropertyName("nxt")] public IReadOnlyList<string> Next { get; init; } = [];
    [JsonPropertyName("hlvl")] public int Level { get; init; }

    /// <summary>Items that the player gets with this step: the kind of each item, such as "skin", by its id.</summary>
    [JsonPropertyName("unl")] public IReadOnlyDictionary<string, string> Unlocks { get; init; } = new Dictionary<string, string>();
    [JsonPropertyName("mods")] public IReadOnlyList<UpgradeMod> Mods { get; init; } = [];
    [JsonPropertyName("co")] public IReadOnlyList<Price> Prices { get; init; } = [];
}
