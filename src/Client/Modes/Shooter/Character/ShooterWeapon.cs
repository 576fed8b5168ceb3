namespace Client;

/// <summary>A weapon of a shooter match, with bullets and a sound of its own.</summary>
public sealed class ShooterWeapon : Weapon
{
    /// <summary>Volume of the shots by distance, in units.</summary>
    static readonly Curve sReach = new(new(0, 1), new(6, 0.7f), new(20, 0));

    [Field] Sprite? mBullet;
    [Field] Sound? mShot;
    /// <summary>What the bullets leave on the ground where they land: a fire, a tornado or nothing.</summary>
    [Field] AreaDamageType mArea;

    SoundSource? mSource;

    /// <summary>Size of the bullets. A bullet of size 1 is 0.4 units wide.</summary>
    public float BulletSize { get; set; } = 1;
    /// <summary>Damage of a bullet in a scene without a room; 0 if the room decides.</summary>
    public int Damage { get; set; }

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        // The bullet is activated only at the end, when it has its look and its damage.
        if (base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, triggerObjectActivation: false) is not { } node) return null;
        if (node.Get<PWBulletController>() is { } bullet) bullet.SetLook(mBullet, mArea, BulletSize);
        if (projectileIndex == 0 && mShot is not null)
        {
            mSource ??= FindSoundSource();
            mSource.PlayOver(mShot);
        }
        if (node.Get<DamageOnTouch>() is { } damage) damage.MinDamage = damage.MaxDamage = Damage;
        if (triggerObjectActivation) node.Active = true;
        return node;
    }

    /// <summary>Finds or adds a sound source at the weapon's owner. The weapon itself may be replaced before the sound has faded away.</summary>
    SoundSource FindSoundSource()
    {
        var at = Owner?.Node ?? Node;
        var source = at.Get<SoundSource>() ?? at.Add<SoundSource>();
        source.Reach = sReach;
        return source;
    }
}
