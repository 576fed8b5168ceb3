using Api;

namespace Client;

/// <summary>What was given in exchange for a reward.</summary>
public readonly record struct ConvertRewardResponse(IEnumerable<Reward>? rewards, ConvertRewardType rewardType);
