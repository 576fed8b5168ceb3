namespace Client;

/// <summary>A weapon of the match: its bullets look like the toy that it is.</summary>
public sealed class ShooterWeapon : Weapon
{
    static readonly Curve sReach = new(new(0, 1), new(6, 0.7f), new(20, 0));

    [Field] Sprite? mBullet;
    [Field] Sound? mShot;
    /// <summary>What its bullets leave where they land.</summary>
    [Field] AreaDamageType mArea;

    SoundSource? mSource;

    /// <summary>1 is a bullet of 0.4 units.</summary>
    public float BulletSize { get; set; } = 1;
    /// <summary>What a bullet does by itself; 0: the room decides.</summary>
    public int Damage { get; set; }

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        if (base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, false) is not { } node) return null;
        if (node.Get<PWBulletController>() is { } bullet) bullet.Become(mBullet, mArea, BulletSize);
        if (projectileIndex == 0 && mShot is not null) (mSource ??= FindVoice()).PlayOver(mShot);
        if (node.Get<DamageOnTouch>() is { } damage) damage.MinDamage = damage.MaxDamage = Damage;
        if (triggerObjectActivation) node.Active = true;
        return node;
    }

    /// <summary>It is its owner who is heard: he may hold another weapon before the shot has died away.</summary>
    SoundSource FindVoice()
    {
        var at = Owner?.Node ?? Node;
        var voice = at.Get<SoundSource>() ?? at.Add<SoundSource>();
        voice.Reach = sReach;
        return voice;
    }
}
