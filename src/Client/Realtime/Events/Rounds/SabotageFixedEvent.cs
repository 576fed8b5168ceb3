namespace Client;

/// <summary>A sabotage has been repaired. The time is what the devils must wait for the next one, in milliseconds.</summary>
public sealed class SabotageFixedEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageCoolDownTime;
    public string FixedByPlayerId = "";
}
