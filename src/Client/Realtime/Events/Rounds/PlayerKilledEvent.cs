using Protocol.Rooms;

namespace Client;

/// <summary>A player has been eliminated.</summary>
public sealed class PlayerKilledEvent : CoreEvent
{
    public string KillerId = "";
    public string VictimId = "";

    /// <summary>Time for the animation of the elimination, in milliseconds.</summary>
    public long KillAnimationTimeout;
    public KillReason KillReason;
}
