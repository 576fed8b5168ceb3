using System.Numerics;
using Engine;

namespace Arena;

/// <summary>The weapon of a fighter in the sandbox. Its numbers come from the tables of the heroes' weapons.</summary>
public sealed class FighterGun : Weapon
{
    const float kFlashTime = 0.05f;

    [Field] Node mFlash = null!;

    /// <summary>Damage of one projectile.</summary>
    public int Damage { get; set; }
    /// <summary>Scale of a projectile.</summary>
    public float Size { get; set; } = 1;

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        // The shot is activated only at the end, when it has its damage and its size.
        if (base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, triggerObjectActivation: false) is not { } shot) return null;
        if (shot.Get<DamageOnTouch>() is { } damage)
        {
            damage.MinDamage = Damage;
            damage.MaxDamage = Damage;
        }
        shot.Scale = new(Size);
        shot.Active = triggerObjectActivation;
        if (projectileIndex == 0) Flash();
        return shot;
    }

    void Flash()
    {
        mFlash.Active = true;
        mFlash.Angle = App.Random.Next(360);
        Unschedule(HideFlash);
        Schedule(HideFlash, kFlashTime);
    }

    void HideFlash() => mFlash.Active = false;
}
