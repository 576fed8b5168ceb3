namespace VelMora.Core;

/// <summary>A countdown in whole seconds, such as that of a crate or a mission.</summary>
public sealed class GameTimer(ITimerMediator mediator, TimerArgs timerArgs)
{
    /// <summary>Settings and state. The start time advances each second. The timer ends once the start time is past the end time.</summary>
    TimerArgs timerArgs = timerArgs;

    public string Id { get; } = string.IsNullOrEmpty(timerArgs.id) ? Guid.NewGuid().ToString() : timerArgs.id;
    public TimerTypes Type => timerArgs.type;
    public bool CanDestroy => timerArgs.destroyOnComplete;
    public string? AppliedTo => timerArgs.appliedTo;
    public long TimeRemaining => timerArgs.endTimeStamp - timerArgs.startTimeStamp;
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
        timerArgs.startTimeStamp = start;
        timerArgs.endTimeStamp = end;
    }

    public void AdjustStartTimeBy(float amount) => timerArgs.startTimeStamp += (long)Math.Ceiling(amount);

    public void Dispose()
    {
        timerArgs.onTimerEndCallbacks?.Clear();
        timerArgs.onTimerUpdateCallbacks?.Clear();
    }

    /// <summary>Advances the timer by one second and calls the callbacks that are due. Their exceptions don't stop other timers.</summary>
    public void Tick()
    {
        timerArgs.startTimeStamp++;
        foreach (var callback in timerArgs.onTimerUpdateCallbacks?.ToArray() ?? []) Safely.Call(callback);
        if (!IsOver) return;
        foreach (var callback in timerArgs.onTimerEndCallbacks?.ToArray() ?? []) Safely.Call(callback, this);
        mediator.TimerEnded(this);
        if (Type == TimerTypes.Repeating) UpdateTime(timerArgs.endTimeStamp, timerArgs.endTimeStamp + timerArgs.duration);
    }

    static void Add<T>(List<T> callbacks, T callback)
    {
        if (!callbacks.Contains(callback)) callbacks.Add(callback);
    }
}
