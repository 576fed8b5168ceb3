using System.Numerics;

namespace Arena;

/// <summary>Runs to where the enemy is or was last seen, until the enemy is in sight and near enough.</summary>
public sealed class Approach : BotTask
{
    /// <summary>Distance that is near enough, as a share of the weapon's range.</summary>
    public float Until { get; set; } = 0.8f;

    public override TreeStatus OnUpdate()
    {
        if (Brain.Enemy is null) return TreeStatus.Failure;
        var distance = Vector2.Distance(Place, Brain.EnemyPlace);
        if (Brain.SeesEnemy && distance < Range * Until) return TreeStatus.Success;
        if (!Brain.SeesEnemy && distance < 1) return TreeStatus.Failure; // The enemy has left this place.
        GoTo(Brain.EnemyPlace);
        return TreeStatus.Running;
    }
}
