namespace Engine;

/// <summary>Errors in the content. The game logs them and goes on, but the content check fails.</summary>
static class TemplateProblems
{
    /// <summary>The errors that the running content check has found; null if no check is running.</summary>
    internal static List<string>? Collected { get; set; }

    internal static void Add(string problem)
    {
        if (Collected is null) Log.Once(problem);
        else if (!Collected.Contains(problem)) Collected.Add(problem);
    }
}
