namespace Client;

/// <summary>A reward of the pass, and where it stands.</summary>
public sealed record BattlePassRewardDetails(string BattlePassId, int Level, BattlePassTierType TierType, BattlePassLevelReward LevelReward);
