namespace QZ_MiniTasks;

/// <summary>Empty: each enum has a file of its own.</summary>
public static class QZ_Enums;
