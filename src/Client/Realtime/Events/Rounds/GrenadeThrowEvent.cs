using Protocol.Rooms;

namespace Client;

/// <summary>Another player's throw.</summary>
public sealed class GrenadeThrowEvent : CoreEvent
{
    public GrenadeThrow? GrenadeThrow;
}
