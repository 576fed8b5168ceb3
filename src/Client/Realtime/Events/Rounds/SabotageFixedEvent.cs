namespace Client;

/// <summary>A sabotage was mended; the time is the devils' wait for the next, in milliseconds.</summary>
public sealed class SabotageFixedEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageCoolDownTime;
    public string FixedByPlayerId = "";
}
