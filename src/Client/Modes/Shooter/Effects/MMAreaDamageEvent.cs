using Protocol.Rooms;

namespace Client;

/// <summary>A patch of fire or a whirlwind begins, or is over.</summary>
public readonly record struct MMAreaDamageEvent(string Id, AreaDamage? AreaDamage, AreaDamageType DamageType, bool IsActive)
{
    public static void Trigger(string id, AreaDamage? areaDamage, AreaDamageType damageType, bool isActive) =>
        Bus<MMAreaDamageEvent>.Raise(new(id, areaDamage, damageType, isActive));
}
