using Protocol.Rooms;

namespace Client;

/// <summary>Another player's shot.</summary>
public sealed class BulletFireEvent : CoreEvent
{
    public WeaponAnimation? AnimationData;
}
