namespace Client;

/// <summary>A player has called an emergency meeting, or has pressed the buzzer on the island.</summary>
public sealed class PlayerEmergencyCalledEvent : CoreEvent
{
    public string ById = "";
    public long EmergencyAnimationTimeout;
}
