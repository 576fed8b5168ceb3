using System.Numerics;
using Engine;

namespace Arena;

/// <summary>The weapon of a fighter: its shots hurt as the tables say.</summary>
public sealed class FighterGun : Weapon
{
    const float kFlashes = 0.05f;

    [Field] Node mFlash = null!;

    readonly Action mHideFlash;

    public FighterGun() => mHideFlash = () => mFlash.Active = false;

    /// <summary>Of one projectile.</summary>
    public int Damage { get; set; }
    /// <summary>1: as wide as 0.4 units.</summary>
    public float Size { get; set; } = 1;

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        if (base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, false) is not { } shot) return null;
        if (shot.Get<DamageOnTouch>() is { } damage) (damage.MinDamage, damage.MaxDamage) = (Damage, Damage);
        shot.Scale = new(Size);
        shot.Active = triggerObjectActivation;
        if (projectileIndex == 0) Flash();
        return shot;
    }

    void Flash()
    {
        mFlash.Active = true;
        mFlash.Angle = App.Random.Next(360);
        Unschedule(mHideFlash);
        Schedule(mHideFlash, kFlashes);
    }
}
