namespace Client;

/// <summary>What players are rewarded for in a match.</summary>
public enum GameEndReward { eTasksCompletion, eKills, eWinLose, eAlive, eSabotage, eSP }
