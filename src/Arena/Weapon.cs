/*
 * Holds the settings and state of a weapon component: ids, timing, ammunition, projectile values
 * and the callback Used. The settable properties are plain, so the class itself doesn't keep
 * AmmoLoaded within MagazineSize or a time above zero. Numbers without an initial value start at
 * 0.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Weapon : Component
{
    public string WeaponId { get; set; } = "";
    public string OwnerId { get; set; } = "";
    public bool IsOwner { get; set; }
    public bool FacesRight { get; set; }
    public bool Interruptible { get; set; }
    /// <summary>
    /// Can only be set inside this class. While it is null, AutoAim skips its frame before it scans
    /// or aims.
    /// </summary>
    public Character? Owner { get; private set; }
    /// <summary>
    /// Starts as Idle, the enum's first value, and can be read but not set from outside.
    /// </summary>
    public WeaponState State { get; private set; }
    public Node? Cursor { get; set; }
    public Node? AimLock { get; set; }
    public Label? Status { get; set; }
    public float LaserDistance { get; set; }
    public Gradient LaserColors { get; set; } = null!;
    public float DelayBeforeUse { get; set; }
    public float TimeBetweenUses { get; set; }
    public float BurstTimeBetweenShots { get; set; }
    public float RecoilForce { get; set; }
    public float ReloadTime { get; set; }
    public float QuickReloadTime { get; set; }
    public int BurstLength { get; set; }
    public int ProjectilesPerShot { get; set; }
    public Vector2 Spread { get; set; }
    public bool RandomSpread { get; set; }
    public int MagazineSize { get; set; }
    public int AmmoPerShot { get; set; }
    public int AmmoLoaded { get; set; }
    public int AmmoAvailable { get; set; }
    public bool InfiniteAmmo { get; set; }
    public bool QuickReload { get; set; }
    public Pool? Projectiles { get; set; }
    /// <summary>
    /// Null until it is assigned, although the type doesn't say so; set it before anything reads
    /// it.
    /// </summary>
    public Node SpawnHolder { get; set; } = null!;
    public float BulletSpeed { get; set; }
    public float BulletLifetime { get; set; }
    public Layers HitLayers { get; set; }
    public Color BulletColor { get; set; }
    public Action? Used { get; set; }
    public void Fire() => throw new NotImplementedException();
    public void Interrupt() => throw new NotImplementedException();
    public void RestartQuickReload() => throw new NotImplementedException();
    public virtual Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation) => throw new NotImplementedException();
}
