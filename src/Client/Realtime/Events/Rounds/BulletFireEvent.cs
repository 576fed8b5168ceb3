using Protocol.Rooms;

namespace Client;

/// <summary>Another player has fired a shot.</summary>
public sealed class BulletFireEvent : CoreEvent
{
    public WeaponAnimation? AnimationData;
}
