namespace Client;

/// <summary>The steps of the season pass tutorial. The number of the current one is saved, so their order must not change.</summary>
public enum BattlePassTutroialSteps { BattlePassTap, QuestPoint, RewardButtonTap, RewardInfo, RewardTap, BattlePassActiveBtn }
