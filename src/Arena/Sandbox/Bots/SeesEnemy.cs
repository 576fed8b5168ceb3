using System.Numerics;

namespace Arena;

/// <summary>Is somebody to fight in sight, and near enough?</summary>
public sealed class SeesEnemy : BotTask
{
    /// <summary>0: as far as he sees.</summary>
    public float Within { get; set; }

    public override TreeStatus OnUpdate() =>
        Brain.SeesEnemy && (Within <= 0 || Vector2.Distance(Place, Brain.EnemyPlace) <= Within) ? TreeStatus.Success : TreeStatus.Failure;
}
