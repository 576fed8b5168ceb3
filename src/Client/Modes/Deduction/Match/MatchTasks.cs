namespace Client;

/// <summary>Actions for the player's tasks that a match can call. <see cref="InGameTaskManager"/> sets them.</summary>
public static class MatchTasks
{
    /// <summary>Starts the mini-game of a task or repair: task id, sub-task id and location id.</summary>
    public static Action<string, string, string>? Start { get; set; }

    /// <summary>Updates the tasks from the room's data.</summary>
    public static Action? Refresh { get; set; }

    /// <summary>Closes any mini-game at once.</summary>
    public static Action? Close { get; set; }
}
