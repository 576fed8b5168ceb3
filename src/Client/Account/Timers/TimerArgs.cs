namespace VelMora.Core;

/// <summary>Settings of a timer. Start and end are times of the server in seconds since 1970, and the duration is in seconds.</summary>
public struct TimerArgs
{
    public long startTimeStamp, endTimeStamp, duration;
    public TimerTypes type;
    public bool destroyOnComplete;
    public string? id, appliedTo;
    public List<Action<GameTimer>>? onTimerEndCallbacks;
    public List<Action>? onTimerUpdateCallbacks;
}
