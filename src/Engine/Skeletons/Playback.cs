namespace Engine;

/// <summary>A clip that was started or queued on a track of a figure.</summary>
public class Playback
{
    internal Playback(string name, Clip? clip, bool loop)
    {
        Clip = name;
        Source = clip;
        Loop = loop;
        IsComplete = clip == null;
    }

    public string Clip { get; }
    public float Length => Source?.Length ?? 0;
    public float Time { get; set; }
    public bool Loop { get; set; }

    /// <summary>True once the clip has run through, unless it loops. Always true if the figure lacks the clip.</summary>
    public bool IsComplete { get; private set; }

    public Action? Started { get; set; }

    /// <summary>Called when the clip has run through; in a loop again and again.</summary>
    public Action? Completed { get; set; }

    /// <summary>Called after the clip was replaced or cleared, even if it had run through. Not called when the figure is reset.</summary>
    public Action? Interrupted { get; set; }

    /// <summary>Called right after <see cref="Interrupted"/>, in the same cases.</summary>
    public Action? Ended { get; set; }
    public Action<string>? Event { get; set; }

    internal Clip? Source { get; }
    internal bool HasStarted { get; set; }

    /// <summary>Number of times that the clip was completed.</summary>
    internal int Rounds { get; private set; }

    internal void Advance(float seconds)
    {
        if (!HasStarted)
        {
            HasStarted = true;
            Safely.Call(Started);
        }
        if (Source == null)
        {
            // A clip that the figure lacks is completed at once.
            if (Rounds == 0) FinishRound();
            return;
        }
        if (IsComplete && !Loop) return;
        // The loop may have been switched on after the clip had run through.
        IsComplete = false;
        float before = Time;
        Time += seconds;
        if (Length <= 0) EndRun(endTime: 0);
        else if (seconds >= 0) PlayForwards(before);
        else PlayBackwards(before);
    }

    void PlayForwards(float before)
    {
        while (Time >= Length)
        {
            RaiseEvents(before, Length, includesEnd: true);
            float rest = Time - Length;
            if (!EndRun(endTime: Length)) return;
            float loopStart = Source!.LoopFrom;
            Time = loopStart;
            // A loop that starts at the end of the clip has no length, so the clip stands still there.
            if (loopStart >= Length) return;
            // If the frame was longer than the loop, whole rounds are left out. Rounding may still bring the time to the end, so it is checked again.
            Time += rest % (Length - loopStart);
            before = loopStart;
        }
        RaiseEvents(before, Time, includesEnd: false);
    }

    void PlayBackwards(float before)
    {
        if (Time < 0)
        {
            RaiseEvents(0, before, includesEnd: false);
            float rest = -Time;
            if (!EndRun(endTime: 0)) return;
            before = Length;
            Time = Length - rest % Length;
        }
        RaiseEvents(Time, before, includesEnd: false);
    }

    /// <summary>Ends a run of the clip. Returns true if another one follows.</summary>
    bool EndRun(float endTime)
    {
        Time = endTime;
        if (!Loop) IsComplete = true;
        // A looping clip without length would otherwise be completed in every frame.
        if (Length > 0 || Rounds == 0) FinishRound();
        return Loop && Length > 0;
    }

    void FinishRound()
    {
        Rounds++;
        Safely.Call(Completed);
    }

    void RaiseEvents(float from, float to, bool includesEnd)
    {
        if (Event == null) return;
        foreach (var (time, name) in Source!.Events)
        {
            bool isBeforeEnd = includesEnd ? time <= to : time < to;
            if (time >= from && isBeforeEnd) Safely.Call(Event, name);
        }
    }
}
