namespace Client;

/// <summary>A devil sabotaged the place; the time is what is left to mend it, in milliseconds.</summary>
public sealed class SabotageDoneEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageTime;
}
