namespace Client;

/// <summary>
/// A sabotage has been repaired, or ended by a meeting. The devils can start the next one after <see cref="SabotageCoolDownTime"/> milliseconds.
/// </summary>
public sealed class SabotageFixedEvent : CoreEvent
{
    public string TaskId = "";
    public long SabotageCoolDownTime;
    public string FixedByPlayerId = "";
}
