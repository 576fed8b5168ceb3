using Client;

namespace Quorrels.AI;

/// <summary>Puts something from a pool on the map, as soon as the pool has one.</summary>
public sealed class NodeGetObjectFromPool : TreeTask
{
    public SharedMultipleSpawner spawner = new();
    public SharedVariable<Vector2> position = new();

    public override TreeStatus OnUpdate()
    {
        if (spawner.Value.Take() is not { } taken) return TreeStatus.Running;
        (taken.WorldPosition, taken.Active) = (position.Value, true);
        return TreeStatus.Success;
    }
}
