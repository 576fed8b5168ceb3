using Api;

namespace Client;

/// <summary>Result of a spin.</summary>
public sealed record ClaimSpinnerRewardReply(SpinnerType spinnerType)
{
    public List<Reward> rewards { get; init; } = [];

    /// <summary>Rewards that replaced items which the player already owned, by the ids of those items.</summary>
    public Dictionary<string, Reward> duplicateItems { get; init; } = [];
    public List<SpinStatus> spinInfo { get; init; } = [];
}
