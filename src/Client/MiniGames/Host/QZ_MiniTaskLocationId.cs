namespace QZ_MiniTasks;

/// <summary>The two places at which monsters can be stopped; each has a game of its own.</summary>
public enum QZ_MiniTaskLocationId { Loc_1, Loc_2 }
