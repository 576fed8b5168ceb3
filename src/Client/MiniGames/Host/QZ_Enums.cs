namespace QZ_MiniTasks;

/// <summary>Holds nothing: each list of names has its own file.</summary>
public static class QZ_Enums;
