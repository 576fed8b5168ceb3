namespace Client;

/// <summary>A player has called an emergency meeting.</summary>
public sealed class PlayerEmergencyCalledEvent : CoreEvent
{
    public string ById = "";
    public long EmergencyAnimationTimeout;
}
