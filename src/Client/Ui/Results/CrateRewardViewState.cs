namespace Client;

/// <summary>What became of the crate of a match.</summary>
public enum CrateRewardViewState { CanClaim, Full, Locked }
