using System.Text.Json.Serialization;

namespace Client;

/// <summary>The level table of a season pass, with what advertises it.</summary>
public sealed class BattlePassLevelData
{
    [JsonPropertyName("lvls")] public List<BattlePassLevelInfo> Levels { get; set; } = [];
    [JsonPropertyName("promo")] public BattlePassPromoData PromoData { get; set; } = new();

    public BattlePassLevelInfo? GetLevelInfoForLevel(int level) => Levels.Find(info => info.Level == level);

    /// <summary>The level that somebody with so many points has reached.</summary>
    public BattlePassLevelInfo GetLevelInfo(int battlePassPoints) => Levels.FindLast(info => info.StartPoints <= battlePassPoints) ?? Levels[0];
}

/// <summary>How a season pass is advertised.</summary>
public sealed class BattlePassPromoData
{
    [JsonPropertyName("desc")] public string Description { get; set; } = "";

    /// <summary>The address of its film; empty if there is none.</summary>
    [JsonPropertyName("Waurl")] public string WebActivationURL { get; set; } = "";
}
