namespace Client;

/// <summary>A weapon of the match: its bullets look like the toy that it is.</summary>
public sealed class ShooterWeapon : Weapon
{
    [Field] Sprite? mBullet;
    /// <summary>What its bullets leave where they land.</summary>
    [Field] AreaDamageType mArea;

    /// <summary>1 is a bullet of 0.4 units.</summary>
    public float BulletSize { get; set; } = 1;

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        if (base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, false) is not { } node) return null;
        if (node.Get<PWBulletController>() is { } bullet) bullet.Become(mBullet, mArea, BulletSize);
        if (triggerObjectActivation) node.Active = true;
        return node;
    }
}
