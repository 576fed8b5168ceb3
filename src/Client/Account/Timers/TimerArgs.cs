namespace VelMora.Core;

/// <summary>Describes a timer: from when to when, in seconds, and what it belongs to.</summary>
public struct TimerArgs
{
    public long startTimeStamp, endTimeStamp, duration;
    public TimerTypes type;
    public bool destroyOnComplete;
    public string? id, appliedTo;
    public List<Action<GameTimer>>? onTimerEndCallbacks;
    public List<Action>? onTimerUpdateCallbacks;
}
