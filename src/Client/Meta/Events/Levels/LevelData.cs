using System.Text.Json.Serialization;

namespace Client;

/// <summary>A player level: its range of XP and its rewards.</summary>
public sealed class LevelData : Data
{
    [JsonPropertyName("lvl")] public int Level { get; set; }
    [JsonPropertyName("xf")] public int StartValue { get; set; }

    /// <summary>Highest number of XP that still belongs to the level.</summary>
    [JsonPropertyName("xt")] public int EndValue { get; set; }
    [JsonPropertyName("ui")] public RewardData? RewardData { get; set; }
}
