using Protocol.Rooms;

namespace Client;

/// <summary>A player or bot on another client has fired a shot.</summary>
public sealed class BulletFireEvent : CoreEvent
{
    public WeaponAnimation? AnimationData;
}
