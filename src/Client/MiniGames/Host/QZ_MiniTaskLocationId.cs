namespace QZ_MiniTasks;

/// <summary>The two locations of a task that can be done at different objects, such as a harp and a gramophone. Each has a mini-game of its own.</summary>
public enum QZ_MiniTaskLocationId { Loc_1, Loc_2 }
