using Protocol.Rooms;

namespace Client;

/// <summary>Raised when an area of fire or a tornado begins or ends.</summary>
public readonly record struct MMAreaDamageEvent(string Id, AreaDamage? AreaDamage, AreaDamageType DamageType, bool IsActive)
{
    public static void Trigger(string id, AreaDamage? areaDamage, AreaDamageType damageType, bool isActive) =>
        Bus<MMAreaDamageEvent>.Raise(new(id, areaDamage, damageType, isActive));
}
