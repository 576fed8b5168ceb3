namespace Engine;

/// <summary>Continues the running routines in each frame.</summary>
static class Routines
{
    static readonly List<Routine> sRunning = [];
    static long sLastFrameEnd;

    /// <summary>Number of the frame whose end comes next: the current one, unless its end has already begun.</summary>
    internal static long NextFrameEnd => Math.Max(Clock.Frame, sLastFrameEnd + 1);

    internal static void Start(Routine routine)
    {
        routine.Start();
        if (routine.IsRunning) sRunning.Add(routine);
    }

    internal static void Advance(bool frameEnd = false)
    {
        if (frameEnd) sLastFrameEnd = Clock.Frame;
        // Routines that start meanwhile have just run their first part, and continue next time.
        var count = sRunning.Count;
        for (var i = 0; i < count; i++) sRunning[i].Advance(frameEnd);
        if (frameEnd) sRunning.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void Clear()
    {
        sRunning.Clear();
        sLastFrameEnd = 0;
    }
}
