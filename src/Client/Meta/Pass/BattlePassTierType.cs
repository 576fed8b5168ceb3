namespace Client;

/// <summary>The sides of the season pass.</summary>
public enum BattlePassTierType { FREE, GOLDEN }
