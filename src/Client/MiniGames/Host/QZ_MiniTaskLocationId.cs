namespace QZ_MiniTasks;

/// <summary>The two locations at which the monsters can be stopped. Each has a mini-game of its own.</summary>
public enum QZ_MiniTaskLocationId { Loc_1, Loc_2 }
