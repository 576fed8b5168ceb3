using Api;

namespace VelMora.Core;

/// <summary>How a claim of missions ended.</summary>
/// <param name="missionRewards">What each mission has paid, by its id.</param>
public readonly record struct ClaimMissionResponse(Status status, Dictionary<string, List<Reward>> missionRewards)
{
    /// <summary>At least one of them was.</summary>
    public bool IsPaid => status.Code == ErrorCode.Success && missionRewards.Count > 0;
}
