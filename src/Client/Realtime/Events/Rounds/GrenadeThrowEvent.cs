using Protocol.Rooms;

namespace Client;

/// <summary>Another player has thrown a grenade.</summary>
public sealed class GrenadeThrowEvent : CoreEvent
{
    public GrenadeThrow? GrenadeThrow;
}
