namespace Client;

/// <summary>A devil has started a sabotage. <see cref="SabotageTime"/> is the time left to repair it, in milliseconds; negative if there is no limit.</summary>
public sealed class SabotageDoneEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageTime;
}
