namespace Client;

/// <summary>Takes out of his pockets what helps now: a heart when he is hurt, quick shoes when the storm comes or somebody is after him.</summary>
public sealed class UsePocket : BotTask
{
    const float kHurt = 0.55f;

    public override TreeStatus OnUpdate()
    {
        if (Me.Node.Get<PWInputController>() is not { healthPowerUpSlot: { } hearts, speedPowerUpSlot: { } shoes, grenadePowerupSlot: { } grenades } controls) return TreeStatus.Failure;
        float health = (float)controls.PlayerHealth.Current / Math.Max(1, controls.PlayerHealth.Maximum);
        if (health < kHurt) hearts.Activate();
        bool inStorm = StormHandler.Instance is { CurrentWave: not null } storm && Vector2.Distance(Place, storm.currentCenter) > storm.currentRadius;
        if (inStorm || (Brain.SeesEnemy && health < kHurt)) shoes.Activate();
        if (Brain.SeesEnemy && grenades.IsReady && controls.Thrower is { } thrower && thrower.CanThrowOnPoint(Brain.EnemyPlace) && Chance(0, 1) < 0.3f)
        {
            thrower.ThrowOnPoint(Brain.EnemyPlace);
            grenades.Activate();
        }
        return TreeStatus.Success;
    }
}
