namespace Engine;

/// <summary>What is wrong in the content, with file and line: the game goes on without it, the content check fails.</summary>
static class TemplateProblems
{
    /// <summary>Set while content is checked.</summary>
    internal static List<string>? Collected { get; set; }

    internal static void Add(string problem)
    {
        if (Collected is null) Log.Once(problem);
        else if (!Collected.Contains(problem)) Collected.Add(problem);
    }
}
