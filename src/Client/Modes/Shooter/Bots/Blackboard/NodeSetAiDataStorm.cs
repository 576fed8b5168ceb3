using Client;

namespace Quorrels.AI;

/// <summary>Takes a fresh look at the storm.</summary>
public sealed class NodeSetAiDataStorm : TreeTask
{
    public SharedAiDataStorm _aiDataStorm = new();

    public override void OnStart() => _aiDataStorm.Value = new AIDataStorm();
}
