namespace Client;

/// <summary>What the match asks of the tasks; whoever shows them fills these in.</summary>
public static class MatchTasks
{
    /// <summary>Opens a task or a repair: its id, that of its step, and its place.</summary>
    public static Action<string, string, string>? Start { get; set; }

    /// <summary>Tasks, repairs or totals of the room have changed.</summary>
    public static Action? Refresh { get; set; }

    /// <summary>Something more urgent happened: every panel shuts at once.</summary>
    public static Action? Close { get; set; }
}
