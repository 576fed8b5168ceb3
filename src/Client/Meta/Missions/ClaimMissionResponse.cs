using Api;

namespace VelMora.Core;

/// <summary>Result of claiming the rewards of missions.</summary>
/// <param name="missionRewards">The rewards that each mission has paid, by its id.</param>
public readonly record struct ClaimMissionResponse(Status status, Dictionary<string, List<Reward>> missionRewards)
{
    /// <summary>True if at least one mission was paid.</summary>
    public bool IsPaid => status.Code == ErrorCode.Success && missionRewards.Count > 0;
}
