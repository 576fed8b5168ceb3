/*
 * Sets speed, braking and resumption through ZombieBase before it gives the destination, once per
 * start.
 */
namespace Quorrels.ZombieMode;

/// <summary>Sends a toy to a random point near its home.</summary>
public sealed class NodeToyStroll : TreeTask
{
    public SharedVariable<ZombieBase> zombie = new();
    public SharedVariable<Vector2> home = new();
    public SharedVariable<float> speed = new();
    public float radius = 3.5f;

    public override void OnStart()
    {
        zombie.Value.SetSpeed(speed.Value);
        zombie.Value.SetAutoBreaking(true);
        zombie.Value.ResumeMovement();
        // Each axis is drawn separately, so the points fill a square: 3.5 allows almost 4.95 at a
        // corner.
        zombie.Value.SetTargetDestination(home.Value + new Vector2(Util.GetRandomNumber(-radius, radius), Util.GetRandomNumber(-radius, radius)));
    }
}
