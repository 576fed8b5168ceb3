namespace Client;

/// <summary>What matches pay: experience, gold and points for the season pass.</summary>
public enum ProfileRewardType { eIq, eCoin, eSP }
