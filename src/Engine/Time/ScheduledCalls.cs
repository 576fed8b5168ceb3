namespace Engine;

/// <summary>All calls that wait for game time, in the order in which they are due.</summary>
static class ScheduledCalls
{
    static readonly PriorityQueue<ScheduledCall, (double Due, long Number)> sWaiting = new();

    /// <summary>Calls that are due, but may run only in the next frame.</summary>
    static readonly List<ScheduledCall> sPostponed = [];

    /// <summary>Number of the next call. Calls that are due at the same time run in the order in which they were added.</summary>
    static long sNumber;

    /// <summary>The first round of <see cref="Advance"/> in which a call that is added now may run.</summary>
    static long sRound;

    internal static ScheduledCall Add(Component? owner, Action call, float after, float every)
    {
        var scheduled = new ScheduledCall(owner, call, Clock.Now + Math.Max(0, after), every, sRound);
        Enqueue(scheduled);
        return scheduled;
    }

    static void Enqueue(ScheduledCall call)
    {
        sWaiting.Enqueue(call, (call.Due, sNumber));
        sNumber++;
    }

    internal static void Advance()
    {
        long currentRound = sRound;
        sRound++;
        while (sWaiting.TryPeek(out var next, out var order))
        {
            if (next.IsOver)
            {
                sWaiting.Dequeue();
                continue;
            }
            bool isDue = order.Due <= Clock.Now + Clock.Tolerance;
            if (!isDue) break;
            sWaiting.Dequeue();
            // A call that another call of this frame has scheduled waits for the next frame. Otherwise, two calls that schedule each other would never end.
            bool isFromThisFrame = next.Round > currentRound;
            if (isFromThisFrame) sPostponed.Add(next);
            else Run(next);
        }
        foreach (var call in sPostponed) Enqueue(call);
        sPostponed.Clear();
    }

    /// <summary>Schedules a repeated call again, or marks a single one as over, and then calls its handler.</summary>
    static void Run(ScheduledCall call)
    {
        if (call.Every > 0)
        {
            call.Due += call.Every;
            Enqueue(call);
        }
        else
        {
            call.IsOver = true;
            call.Owner?.Forget(call);
        }
        try { call.Call(); }
        catch (Exception error) { Log.Error(error, call.Owner); }
    }

    internal static void Clear()
    {
        sWaiting.Clear();
        sPostponed.Clear();
    }
}
