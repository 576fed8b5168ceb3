/*
 * Reads the levels into one list, which the lookups scan by level id or by hero and level number.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The file of all heroes' levels.</summary>
public sealed class HeroLevelConfiguration : IConfigData
{
    [JsonPropertyName("herolevels")] public List<HeroLevelData> Levels { get; set; } = [];
    [JsonIgnore] public string FileName => "jsons/herolevels";
    [JsonIgnore] public string RootKey => "herolevels";

    public void Load()
    {
        // A missing result or an empty list leaves the earlier levels in place, so a failed reload
        // doesn't clear them.
        if (ConfigFile.Read<HeroLevelConfiguration>(FileName) is { Levels.Count: > 0 } read) Levels = read.Levels;
    }

    public List<HeroLevelData> GetHeroLevels(string? baseId) => [.. Levels.Where(level => level.BaseId == baseId).OrderBy(level => level.Level)];
    public HeroLevelData? GetHeroLevel(string? levelId) => Levels.Find(level => level.Id == levelId);
    public HeroLevelData? GetHeroLevel(string? baseId, int lvl) => Levels.Find(level => level.BaseId == baseId && level.Level == lvl);
}
