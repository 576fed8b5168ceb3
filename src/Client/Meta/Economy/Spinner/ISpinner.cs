using Api;
using Client;

namespace QZ.Core;

/// <summary>A prize wheel of the backend, which has already drawn the reward of the next spin.</summary>
public interface ISpinner
{
    SpinnerType SpinnerType { get; }

    /// <summary>The reward of the next spin.</summary>
    IReadOnlyList<Reward> GetRewardsToClaim();

    /// <summary>The pieces in the order of the backend.</summary>
    IReadOnlyList<SpinnerItem> GetSpinnerItems();
    SpinnerStatus CurrentSpinStatus { get; }
    void UpdateSpinStatus(IEnumerable<SpinStatus> spinInfo);

    /// <summary>Chance of each rarity in percent, in the order in which the popup lists them.</summary>
    IReadOnlyDictionary<string, float>? GetDistribution();

    /// <summary>True if the player has watched the ad for the next spin, but the spin hasn't succeeded yet.</summary>
    bool HasWatchedClip { get; set; }
}
