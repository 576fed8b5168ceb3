namespace Client;

/// <summary>What a player gathers from match to match.</summary>
public enum ProfileRewardType { eIq, eCoin, eSP }
