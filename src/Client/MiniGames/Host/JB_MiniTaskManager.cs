namespace JB_MiniTasks;

/// <summary>Marks the prison's mini-games; <see cref="QZ_MiniTasks.QZ_MiniTasksManager"/> runs them.</summary>
public sealed class JB_MiniTaskManager : Component;
