namespace JB_MiniTasks;

/// <summary>Does nothing: <see cref="QZ_MiniTasks.QZ_MiniTasksManager"/> also runs the mini-games of the prison.</summary>
public sealed class JB_MiniTaskManager : Component;
