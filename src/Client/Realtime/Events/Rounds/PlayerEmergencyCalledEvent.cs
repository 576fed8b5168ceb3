namespace Client;

/// <summary>Somebody called everybody together.</summary>
public sealed class PlayerEmergencyCalledEvent : CoreEvent
{
    public string ById = "";
    public long EmergencyAnimationTimeout;
}
