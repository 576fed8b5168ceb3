using Api;
using Client;

namespace QZ.Core;

/// <summary>A prize wheel as the backend described it, with the reward that it has drawn already.</summary>
public interface ISpinner
{
    SpinnerType SpinnerType { get; }

    /// <summary>What the next turn pays.</summary>
    IReadOnlyList<Reward> GetRewardsToClaim();

    /// <summary>All pieces, in the backend's order; one of them is what the next turn pays.</summary>
    IReadOnlyList<SpinnerItem> GetSpinnerItems();
    SpinnerStatus CurrentSpinStatus { get; }
    void UpdateSpinStatus(IEnumerable<SpinStatus> spinInfo);

    /// <summary>Percent for each rarity, in the order of the rows.</summary>
    IReadOnlyDictionary<string, float>? GetDistribution();

    /// <summary>The clip for the next turn has been watched, but the turn has not been had.</summary>
    bool HasWatchedClip { get; set; }
}
