using Protocol.Rooms;

namespace Client;

/// <summary>A player has been eliminated.</summary>
public sealed class PlayerKilledEvent : CoreEvent
{
    public string KillerId = "";
    public string VictimId = "";
    public long KillAnimationTimeout;
    public KillReason KillReason;
}
