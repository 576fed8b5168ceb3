using System.Text.Json.Serialization;

namespace Client;

/// <summary>Configuration of all heroes, read from a file.</summary>
public sealed class HeroCollectionData : IConfigData
{
    [JsonPropertyName("heros")] public List<HeroData> Heros { get; set; } = [];

    /// <summary>A time for the abilities of all heroes, in milliseconds. Nothing uses it.</summary>
    [JsonPropertyName("pcdt")] public float AbilityTimerinMS { get; set; } = 10000;

    /// <summary>Factors for the displayed health, damage and speed of heroes. Nothing uses them.</summary>
    [JsonPropertyName("disp")] public Dictionary<string, float> DisplayMultipliers { get; set; } = [];
    [JsonIgnore] public int MaxStars => 5;
    [JsonIgnore] public string FileName => "jsons/heros";
    [JsonIgnore] public string RootKey => "heros";

    public void Load()
    {
        if (ConfigFile.Read<HeroCollectionData>(FileName) is not { Heros.Count: > 0 } read) return;
        Heros = read.Heros;
        AbilityTimerinMS = read.AbilityTimerinMS;
        DisplayMultipliers = read.DisplayMultipliers;
    }
}
