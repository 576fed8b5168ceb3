namespace VelMora.Core;

/// <summary>A countdown in whole seconds, such as that of a crate or a mission.</summary>
public sealed class GameTimer(ITimerMediator mediator, TimerArgs timerArgs)
{
    TimerArgs timerArgs = timerArgs;

    /// <summary>The timer's own clock, in seconds since 1970. Each tick advances it by one.</summary>
    long mNow = timerArgs.startTimeStamp;

    /// <summary>The timer ends once its clock is past this time.</summary>
    long mEnd = timerArgs.endTimeStamp;

    public string Id { get; } = string.IsNullOrEmpty(timerArgs.id) ? Guid.NewGuid().ToString() : timerArgs.id;
    public TimerTypes Type => timerArgs.type;
    public bool CanDestroy => timerArgs.destroyOnComplete;
    public string? AppliedTo => timerArgs.appliedTo;
    public long TimeRemaining => mEnd - mNow;
    public bool IsOver => TimeRemaining < 0;

    public void SubscribeToTimerEndEvent(Action<GameTimer> callback)
    {
        timerArgs.onTimerEndCallbacks ??= [];
        Add(timerArgs.onTimerEndCallbacks, callback);
    }

    public void SubscribeToTimerTickEvent(Action callback)
    {
        timerArgs.onTimerUpdateCallbacks ??= [];
        Add(timerArgs.onTimerUpdateCallbacks, callback);
    }

    public void UnSubscribeFromTimerEndEvent(Action<GameTimer> callback) => timerArgs.onTimerEndCallbacks?.Remove(callback);
    public void UnSubscribeFromTimerTickEvent(Action callback) => timerArgs.onTimerUpdateCallbacks?.Remove(callback);

    public void UpdateTime(long start, long end)
    {
        mNow = start;
        mEnd = end;
    }

    /// <summary>Advances the timer's clock, for example after the game was paused.</summary>
    /// <param name="amount">Seconds, which are rounded up.</param>
    public void AdjustStartTimeBy(float amount) => mNow += (long)Math.Ceiling(amount);

    public void Dispose()
    {
        timerArgs.onTimerEndCallbacks?.Clear();
        timerArgs.onTimerUpdateCallbacks?.Clear();
    }

    /// <summary>Advances the timer by one second and calls the callbacks that are due. Their exceptions don't stop other timers.</summary>
    public void Tick()
    {
        mNow++;
        foreach (var callback in timerArgs.onTimerUpdateCallbacks?.ToArray() ?? []) Safely.Call(callback);
        if (!IsOver) return;
        foreach (var callback in timerArgs.onTimerEndCallbacks?.ToArray() ?? []) Safely.Call(callback, this);
        mediator.TimerEnded(this);
        if (Type == TimerTypes.Repeating) UpdateTime(start: mEnd, end: mEnd + timerArgs.duration);
    }

    static void Add<T>(List<T> callbacks, T callback)
    {
        if (!callbacks.Contains(callback)) callbacks.Add(callback);
    }
}
