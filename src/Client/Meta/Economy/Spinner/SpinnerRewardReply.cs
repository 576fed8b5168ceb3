using System.Globalization;
using Api;

namespace Client;

/// <summary>Reply of the backend with a prize wheel: its pieces, the drawn reward, the spins left and its look.</summary>
public sealed record SpinnerRewardReply(SpinnerType spinnerType)
{
    public List<Reward> rewards { get; init; } = [];
    public List<Reward> finalRewards { get; init; } = [];
    public List<SpinStatus> spinInfo { get; init; } = [];
    public Dictionary<string, object?>? CustomInfo { get; init; }

    public string Header => CustomInfo?.GetValueOrDefault("hdr") as string ?? "";
    public string Description => CustomInfo?.GetValueOrDefault("ds") as string ?? "";
    public string Image => CustomInfo?.GetValueOrDefault("img") as string ?? "";

    /// <summary>Chance of each rarity in percent; null if the backend hasn't sent any.</summary>
    public Dictionary<string, float>? GetDistribution() => (CustomInfo?.GetValueOrDefault("dis") as Dictionary<string, object?>)?
        .ToDictionary(chance => chance.Key, chance => Convert.ToSingle(chance.Value, CultureInfo.InvariantCulture));
}
