using System.Text.Json.Serialization;

namespace Client;

/// <summary>The levels of a season pass, and how it is advertised.</summary>
public sealed class BattlePassLevelData
{
    [JsonPropertyName("lvls")] public List<BattlePassLevelInfo> Levels { get; set; } = [];
    [JsonPropertyName("promo")] public BattlePassPromoData PromoData { get; set; } = new();

    public BattlePassLevelInfo? GetLevelInfoForLevel(int level) => Levels.Find(info => info.Level == level);

    /// <summary>Returns the level that is reached with that many points.</summary>
    public BattlePassLevelInfo GetLevelInfo(int battlePassPoints) => Levels.FindLast(info => info.StartPoints <= battlePassPoints) ?? Levels[0];
}

/// <summary>How a season pass is advertised.</summary>
public sealed class BattlePassPromoData
{
    [JsonPropertyName("desc")] public string Description { get; set; } = "";

    /// <summary>The season's video: a web address, or "pass" for a slide show of the milestones; empty if there is none.</summary>
    [JsonPropertyName("Waurl")] public string WebActivationURL { get; set; } = "";
}
