using Client;
using Protocol.Rooms;

namespace ThrowableWeaponSystem;

/// <summary>Throws grenades along the aimed path. Only the client that has thrown one reports where it explodes.</summary>
public sealed class ThrowableProjectileWeapon : Weapon
{
    const int kMaxHitsInZombieMode = 20, kMaxHitsOffline = 10;

    /// <summary>The layer of all enemies in scenes without a room.</summary>
    static readonly Layers sEnemyLayers = Layers.Of("RedTeam");

    [Field] ThrowableProjectilePath projectilePath = null!;

    static GameManager Game => GameManager.GetInstance();

    public void VisualizePath(Vector2 input) => projectilePath.UpdateInput(input);

    /// <summary>Aims, and updates the points of the path at once. Otherwise this happens at the end of each frame while the path is visible.</summary>
    public void VisualizePathExplicitly(Vector2 input)
    {
        projectilePath.UpdateInput(input);
        projectilePath.UpdatePathExplicitly();
    }

    /// <summary>Aims at a point and updates the path at once. Returns the joystick input that aims there.</summary>
    public Vector2 VisualizePathToDropPoint(Vector2 dropPoint)
    {
        var input = projectilePath.UpdateAccordingToTargetPnt(dropPoint);
        projectilePath.UpdatePathExplicitly();
        return input;
    }

    public Vector2 InputFor(Vector2 dropPoint) => projectilePath.InputFor(dropPoint);
    public bool CanThrowOnDropPoint(Vector2 dropPoint) => projectilePath.CanThrowOnDropPoint(dropPoint);
    public void TogglePath(bool value) => projectilePath.SetActivePathVisual(value);
    public ThrowableProjectilePath.Config GetProjectileConfigData() => projectilePath.ConfigData;

    public override Node? SpawnProjectile(Vector2 spawnPosition, int projectileIndex, int totalProjectiles, bool triggerObjectActivation)
    {
        var thrown = base.SpawnProjectile(spawnPosition, projectileIndex, totalProjectiles, triggerObjectActivation);
        var config = projectilePath.ConfigData;
        var land = projectilePath.LandPoint;
        Action? landingAction = OnLanded(land.X, land.Y, config.AreaOfEffectRange);
        thrown?.Get<ThrowableProjectile>()?.SetThrowableProjectilePath(projectilePath.Points, config, projectilePath.SituationModifiers, landingAction);
        return thrown;
    }

    /// <summary>What this client does when the grenade lands; null if it does nothing, for example after another client's throw.</summary>
    public Action? OnLanded(float x, float y, float radius)
    {
        if (ZombieModeManager.Instance is not null) return () => ZombieModeThrowableHitAction(x, y, radius);
        if (MyPumbleWarsManager.Instance is { OfflineMode: true }) return () => OfflineThrowableHitAction(x, y, radius);
        // Without a radius, the grenade can't hit anybody.
        if (radius == 0) return null;
        if (Game.GameData.State.GetActorPlayer(Owner?.PlayerId) is not { } thrower || !thrower.IsPlayedHere()) return null;
        string? bot = thrower.IsBot() ? thrower.Id : null;
        return () => Game.SFS.SendThrowGrenadeHitAction(new(x, y), radius, bot);
    }

    public void OfflineThrowableHitAction(float x, float y, float radius) => KnockOutAll(new(x, y), radius, kMaxHitsOffline);
    public void ZombieModeThrowableHitAction(float x, float y, float radius) => KnockOutAll(new(x, y), radius, kMaxHitsInZombieMode);

    static void KnockOutAll(Vector2 at, float radius, int maxCount)
    {
        foreach (var collider in Physics.Find(at, radius, new Collider[maxCount], sEnemyLayers))
            if (collider.IsAlive() && collider.Node.GetAbove<Health>() is { } health) health.Current = 0;
    }
}
