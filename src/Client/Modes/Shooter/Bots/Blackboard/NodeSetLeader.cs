using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds the position of the human player whom the bot follows. Fails if there is none, or they are knocked out.</summary>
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
