namespace Client;

/// <summary>Experience, gold and points for the season pass.</summary>
public enum ProfileRewardType { eIq, eCoin, eSP }
