using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds where the human of his squad stands; it fails when there is none who can lead.</summary>
public sealed class NodeSetLeader : TreeTask
{
    public SharedPwInputController controller = new();
    public SharedVariable<Vector2> place = new();

    public override TreeStatus OnUpdate()
    {
        if (controller.Value?.Bot.AISecondaryTarget is not { } human || !human.IsAlive() || !human.IsInPlay) return TreeStatus.Failure;
        place.Value = human.Node.WorldPosition;
        return TreeStatus.Success;
    }
}
