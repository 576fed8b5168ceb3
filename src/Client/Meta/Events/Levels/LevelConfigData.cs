using System.Text.Json.Serialization;

namespace Client;

/// <summary>Configuration of all player levels, read from a file.</summary>
public sealed class LevelConfigData : IConfigData
{
    [JsonPropertyName("zor_level")] public LevelData[] LevelInfo { get; set; } = [];

    [JsonIgnore] public string FileName => "jsons/zor_level";
    [JsonIgnore] public string RootKey => "zor_level";

    public void Load() => LevelInfo = ConfigFile.Read<LevelConfigData>(FileName).LevelInfo;

    public LevelData[] GetLevelInfo() => LevelInfo;
    public RewardData? GetRewardDetailsFor(int level) => Find(level)?.RewardData;

    /// <summary>All items that a level unlocks, the free ones first.</summary>
    public List<GameElement> GetRewardElementsFor(int level) =>
        GetRewardDetailsFor(level) is { } rewards ? [.. rewards.GetFreeRewardElements(), .. rewards.GetPaidRewardElements()] : [];

    public List<string>? GetFreeRewardsFor(int level) => GetRewardDetailsFor(level)?.FreeRewards;
    public List<string>? GetPaidRewardsFor(int level) => GetRewardDetailsFor(level)?.PaidRewards;
    public int GetRewardCountFor(int level) => GetRewardDetailsFor(level) is { } rewards ? rewards.FreeRewards.Count + rewards.PaidRewards.Count : 0;

    /// <summary>The level that begins at exactly that number of XP; null if there is none.</summary>
    public LevelData? GetLevelInfoForXP(int xp) => Array.Find(LevelInfo, level => level.StartValue == xp);
    public int GetStartXPValueFor(int level) => Find(level)?.StartValue ?? 0;
    public int GetEndXPValueFor(int level) => Find(level)?.EndValue ?? 0;

    LevelData? Find(int level) => Array.Find(LevelInfo, info => info.Level == level);
}
