using System.Text.Json.Serialization;

namespace Client;

/// <summary>The kinds of upgrades that heroes can get.</summary>
public sealed class HeroProgressionData : IConfigData
{
    public const string JSON_FILENAME = "jsons/upgrades", ROOT_KEY = "upgrades";

    [JsonPropertyName("mods")] public Dictionary<string, ModElement> Mods { get; set; } = [];
    [JsonIgnore] public string FileName => JSON_FILENAME;
    [JsonIgnore] public string RootKey => ROOT_KEY;

    public void Load()
    {
        if (ConfigFile.Read<HeroProgressionData>(FileName) is { Mods.Count: > 0 } read) Mods = read.Mods;
    }

    public ModElement? GetMod(string modId) => Mods.GetValueOrDefault(modId);
}
