/*
 * Takes a heading to the destination once, when the task starts, then walks along it in each
 * update until the point is no longer ahead.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Walks straight to a point, ignoring obstacles.</summary>
public sealed class NodeMoveToPoint : TreeTask
{
    public SharedCharacterMovement characterMovement = new();
    public SharedVariable<Vector2> destinationPoint = new();

    Vector2 mDirection;

    Vector2 ToDestination => destinationPoint.Value - characterMovement.Value.Node.WorldPosition;

    public override void OnStart() => mDirection = BotSenses.Unit(ToDestination);

    public override TreeStatus OnUpdate()
    {
        characterMovement.Value.Movement = mDirection;
        // Zero or less means level with the point or past it, so overshooting also ends the walk:
        // heading (1, 0) with (-0.2, 0) left gives -0.2.
        bool isAhead = Vector2.Dot(mDirection, ToDestination) > 0;
        return isAhead ? TreeStatus.Running : TreeStatus.Success;
    }

    public override void OnEnd() => characterMovement.Value.Movement = Vector2.Zero;
}
