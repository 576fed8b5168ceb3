namespace Client;

/// <summary>A reward of the pass, with its level and tier.</summary>
public sealed record BattlePassRewardDetails(string BattlePassId, int Level, BattlePassTierType TierType, BattlePassLevelReward LevelReward);
