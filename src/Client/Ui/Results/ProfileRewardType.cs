namespace Client;

/// <summary>What players collect from match to match.</summary>
public enum ProfileRewardType { eIq, eCoin, eSP }
