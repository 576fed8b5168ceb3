namespace Client;

/// <summary>The free and the golden rewards of the season pass.</summary>
public enum BattlePassTierType { FREE, GOLDEN }
