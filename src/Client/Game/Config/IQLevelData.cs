using System.Text.Json.Serialization;

namespace Client;

/// <summary>The tiers of IQ points, from the lowest to the highest.</summary>
public sealed class IQLevelData : IConfigData
{
    [JsonPropertyName("zor_iqtiers")] public List<IQLevel> levels { get; set; } = [];
    [JsonPropertyName("ver")] public float version { get; set; }

    [JsonIgnore] public string FileName => "jsons/zor_iqtiers";
    [JsonIgnore] public string RootKey => "zor_iqtiers";

    public void Load()
    {
        var file = ConfigFile.Read<IQLevelData>(FileName);
        levels = file.levels;
        version = file.version;
    }

    /// <summary>The tier to which the points belong; the last tier if they belong to none.</summary>
    public IQLevel? GetIQLevelForIQPoints(int points) =>
        levels.Find(level => level.fromValue <= points && points <= level.toValue) ?? levels.LastOrDefault();

    public IQLevel? GetIQLevelForTier(int tier) => levels.Find(level => level.tier == tier);
    public IQLevel? GetIQLevelForUnlockedItem(string itemId) => levels.Find(level => level.unlockItemIds.Contains(itemId));
    public int GetUnlockIQPointsFor(Feature feature) => GetUnlockIQPointsFor(feature.id);
    public int GetUnlockIQPointsFor(string itemId) => GetIQLevelForUnlockedItem(itemId)?.fromValue ?? 0;

    /// <summary>True if the points are in the tier that unlocks the item, but below its highest number. In higher tiers, this is false again.</summary>
    public bool IsItemUnlocked(string itemId, int points) =>
        GetIQLevelForUnlockedItem(itemId) is { } level && level.fromValue <= points && points < level.toValue;

    /// <summary>The items that are unlocked by the tiers between two numbers of points. Tiers that lie only partly between them don't count.</summary>
    public List<string> GetLockedItemsBetween(int lowerIq, int higherIq) =>
        [.. levels.Where(level => level.fromValue >= lowerIq && level.toValue <= higherIq).SelectMany(level => level.unlockItemIds)];

    public int GetHighestIqPoint() => levels.LastOrDefault()?.toValue ?? 0;
    public List<int> GetAllIQMileStones() => levels.ConvertAll(level => level.fromValue);
}
