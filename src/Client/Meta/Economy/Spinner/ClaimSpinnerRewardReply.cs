using Api;

namespace Client;

/// <summary>What a spin gave.</summary>
public sealed record ClaimSpinnerRewardReply(SpinnerType spinnerType)
{
    public List<Reward> rewards { get; init; } = [];

    /// <summary>What was given for items that the player had already, by their ids.</summary>
    public Dictionary<string, Reward> duplicateItems { get; init; } = [];
    public List<SpinStatus> spinInfo { get; init; } = [];
}
