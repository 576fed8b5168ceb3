namespace Client;

/// <summary>Whether the player gets the crate of a match: yes, no because all slots are full, or no because it was missed.</summary>
public enum CrateRewardViewState { CanClaim, Full, Locked }
