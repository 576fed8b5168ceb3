using System.Text.Json.Serialization;

namespace Client;

/// <summary>The levels of the trophy league in a season, one for each division.</summary>
public sealed class TrophyLeagueData
{
    [JsonPropertyName("tid")] public string TournamentId { get; set; } = "";
    [JsonPropertyName("lvls")] public List<TrophyLeagueLevelDetails> Levels { get; set; } = [];
}

/// <summary>A level of the trophy league: a division, its range of trophies and its rewards.</summary>
public sealed class TrophyLeagueLevelDetails
{
    const string kFreeTier = "0";

    [JsonPropertyName("lv")] public int Level { get; set; }
    [JsonPropertyName("sp")] public int StartPoints { get; set; }
    [JsonPropertyName("ep")] public int EndPoints { get; set; }
    [JsonPropertyName("rwd")] public Dictionary<string, List<LeagueLevelReward>>? Rewards { get; set; }

    [JsonIgnore] public string? RewardId => GetRewards()?.FirstOrDefault()?.ItemId;

    public List<LeagueLevelReward>? GetRewards() => Rewards?.GetValueOrDefault(kFreeTier);
}

/// <summary>A reward for reaching a level.</summary>
public sealed class LeagueLevelReward
{
    [JsonPropertyName("qt")] public int Quantity { get; set; }
    [JsonPropertyName("id")] public string ItemId { get; set; } = "";

    public bool IsCurrencyType() => ItemId is GameElementCurrencyType.Gold or GameElementCurrencyType.Gem;
}
