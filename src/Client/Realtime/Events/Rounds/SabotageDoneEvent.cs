namespace Client;

/// <summary>A devil has started a sabotage. The time is what is left to repair it, in milliseconds.</summary>
public sealed class SabotageDoneEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageTime;
}
