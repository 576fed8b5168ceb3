using Protocol.Rooms;

namespace Client;

/// <summary>A player or bot on another client has thrown a grenade.</summary>
public sealed class GrenadeThrowEvent : CoreEvent
{
    public GrenadeThrow? GrenadeThrow;
}
