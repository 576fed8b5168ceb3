namespace Client;

/// <summary>The way round the season pass; the number is kept in the local store.</summary>
public enum BattlePassTutroialSteps { BattlePassTap, QuestPoint, RewardButtonTap, RewardInfo, RewardTap, BattlePassActiveBtn }
