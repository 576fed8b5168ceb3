namespace Engine;

/// <summary>All calls that wait for game time, in the order in which they are due.</summary>
static class ScheduledCalls
{
    static readonly PriorityQueue<ScheduledCall, (double Due, long Number)> sWaiting = new();
    static readonly List<ScheduledCall> sNextRound = [];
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
        var round = sRound;
        sRound++;
        while (sWaiting.TryPeek(out var next, out var order) && (next.IsOver || order.Due <= Clock.Now + Clock.Tolerance))
        {
            sWaiting.Dequeue();
            if (next.IsOver) continue;
            if (next.Round > round)
            {
                // Scheduled by another call of this frame. It has to wait for the next frame, or two calls that schedule each other would never end.
                sNextRound.Add(next);
                continue;
            }
            if (next.Every > 0)
            {
                next.Due += next.Every;
                Enqueue(next);
            }
            else
            {
                next.IsOver = true;
                next.Owner?.Forget(next);
            }
            try { next.Call(); }
            catch (Exception error) { Log.Error(error, next.Owner); }
        }
        foreach (var call in sNextRound) Enqueue(call);
        sNextRound.Clear();
    }

    internal static void Clear()
    {
        sWaiting.Clear();
        sNextRound.Clear();
    }
}
