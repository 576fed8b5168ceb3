using Client;

namespace Quorrels.AI;

/// <summary>Takes an object from a pool and places it on the map. Waits while the pool is empty.</summary>
public sealed class NodeGetObjectFromPool : TreeTask
{
    public SharedMultipleSpawner spawner = new();
    public SharedVariable<Vector2> position = new();

    public override TreeStatus OnUpdate()
    {
        if (spawner.Value.Take() is not { } taken) return TreeStatus.Running;
        taken.WorldPosition = position.Value;
        taken.Active = true;
        return TreeStatus.Success;
    }
}
