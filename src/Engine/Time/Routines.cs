namespace Engine;

/// <summary>All running routines, in the order in which they began.</summary>
static class Routines
{
    static readonly List<Routine> sRunning = [];
    static long sFrameEnds;

    /// <summary>The frame whose end comes next: this one's, unless it is just being worked on.</summary>
    internal static long NextFrameEnd => Math.Max(Clock.Frame, sFrameEnds + 1);

    internal static void Start(Routine routine)
    {
        routine.Start();
        if (routine.IsRunning) sRunning.Add(routine);
    }

    internal static void Advance(bool frameEnd = false)
    {
        if (frameEnd) sFrameEnds = Clock.Frame;
        var count = sRunning.Count;
        for (var i = 0; i < count; i++) sRunning[i].Advance(frameEnd);
        if (frameEnd) sRunning.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void Clear()
    {
        sRunning.Clear();
        sFrameEnds = 0;
    }
}
