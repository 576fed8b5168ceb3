using Client;

namespace Quorrels.AI;

/// <summary>Waits until the bot stands next to a downed ally, and starts to revive them.</summary>
public sealed class NodeSendReviveAction : TreeTask
{
    public SharedCharacterReviverAbility sharedCharacterReviverAbility = new();

    public override TreeStatus OnUpdate()
    {
        if (!sharedCharacterReviverAbility.Value.IsInReviveZone) return TreeStatus.Running;
        sharedCharacterReviverAbility.Value.OnReviveButtonPressed();
        return TreeStatus.Success;
    }
}
