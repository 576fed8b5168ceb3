using System.Numerics;

namespace Arena;

/// <summary>Succeeds if the bot sees an enemy that is near enough.</summary>
public sealed class SeesEnemy : BotTask
{
    /// <summary>Greatest distance of the enemy; 0 for any.</summary>
    public float Within { get; set; }

    public override TreeStatus OnUpdate()
    {
        bool isNear = Within <= 0 || Vector2.Distance(Place, Brain.EnemyPlace) <= Within;
        return Brain.SeesEnemy && isNear ? TreeStatus.Success : TreeStatus.Failure;
    }
}
