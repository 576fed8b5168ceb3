using Client;

namespace Quorrels.AI;

/// <summary>Waits until he stands by a friend who is down, and helps him up.</summary>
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
