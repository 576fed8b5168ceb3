/*
 * Carries the finished values of one hero at one level, with its weapons, from the tables to the
 * match, where ToComponent turns them into the protocol's component.
 */
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The values of a hero in a match.</summary>
public sealed record HeroNumbers
{
    public required string BaseId { get; init; }
    public required int Level { get; init; }
    public string SkinId { get; init; } = "";
    public int Type { get; init; }
    public int Health { get; init; }
    public float Speed { get; init; }
    public int RespawnMs { get; init; }
    public int Regen { get; init; }
    public int PowerUpMs { get; init; }

    /// <summary>The gun first, then the super weapon if the player has it.</summary>
    public IReadOnlyList<WeaponNumbers> Weapons { get; init; } = [];

    public WeaponNumbers Gun => Weapons[0];
    public bool HasSuperWeapon => Weapons.Count > 1;
    /// <summary>
    /// Throws if the hero has only the gun, so check HasSuperWeapon first.
    /// </summary>
    public WeaponNumbers SuperWeapon => Weapons[1];

    /// <summary>
    /// Joins base id and level again, so "IGS-1" at level 3 becomes "IGS-1-3". Damage is the gun's
    /// alone.
    /// </summary>
    public Protocol.Rooms.Hero ToComponent() => new()
    {
        heroAvatarId = BaseId + "-" + Level,
        health = Health,
        speed = Speed,
        damage = Gun.Damage,
        respawn_speed = RespawnMs,
        healthRegen = Regen,
        powerUpCooldownTimer = PowerUpMs,
        level = Level,
        type = Type,
        heroSkinId = SkinId,
    };
}
