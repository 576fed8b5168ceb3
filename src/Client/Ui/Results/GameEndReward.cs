namespace Client;

/// <summary>For what a match pays.</summary>
public enum GameEndReward { eTasksCompletion, eKills, eWinLose, eAlive, eSabotage, eSP }
