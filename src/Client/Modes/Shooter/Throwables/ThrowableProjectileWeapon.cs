using Client;
using Protocol.Rooms;

namespace ThrowableWeaponSystem;

/// <summary>Lobs grenades along its path; only the client that threw one says where it went off.</summary>
public sealed class ThrowableProjectileWeapon : Weapon
{
    const int kMostZombies = 20, kMostInLesson = 10;

    /// <summary>Without a room all who are against me are on this side.</summary>
    static readonly Layers sToys = Layers.Of("RedTeam");

    [Field] ThrowableProjectilePath projectilePath = null!;

    static GameManager Game => GameManager.GetInstance();

    public void VisualizePath(Vector2 input) => projectilePath.UpdateInput(input);

    public void VisualizePathExplicitly(Vector2 input)
    {
        projectilePath.UpdateInput(input);
        projectilePath.UpdatePathExplicitly();
    }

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
        var (config, land) = (projectilePath.ConfigData, projectilePath.LandPoint);
        thrown?.Get<ThrowableProjectile>()?.SetThrowableProjectilePath(projectilePath.Points, config,
            projectilePath.SituationModifiers, OnLanded(land.X, land.Y, config.AreaOfEffectRange));
        return thrown;
    }

    /// <summary>What this client has to do when it lands; nothing for somebody else's throw.</summary>
    public Action? OnLanded(float x, float y, float radius)
    {
        if (ZombieModeManager.Instance is not null) return () => ZombieModeThrowableHitAction(x, y, radius);
        if (MyPumbleWarsManager.Instance is { OfflineMode: true }) return () => OfflineThrowableHitAction(x, y, radius);
        if (radius == 0 || Game.GameData.State.GetActorPlayer(Owner?.PlayerId) is not { } thrower || !thrower.IsPlayedHere()) return null;
        string? bot = thrower.IsBot() ? thrower.Id : null;
        return () => Game.SFS.SendThrowGrenadeHitAction(new(x, y), radius, bot);
    }

    public void OfflineThrowableHitAction(float x, float y, float radius) => KnockOutAll(new(x, y), radius, kMostInLesson);
    public void ZombieModeThrowableHitAction(float x, float y, float radius) => KnockOutAll(new(x, y), radius, kMostZombies);

    static void KnockOutAll(Vector2 at, float radius, int most)
    {
        foreach (var collider in Physics.Find(at, radius, new Collider[most], sToys))
            if (collider.IsAlive() && collider.Node.GetAbove<Health>() is { } health) health.Current = 0;
    }
}
