using Client;

namespace Quorrels.AI;

/// <summary>Stores the present state of the storm for the tasks that follow.</summary>
public sealed class NodeSetAiDataStorm : TreeTask
{
    public SharedAiDataStorm _aiDataStorm = new();

    // The constructor reads the storm.
    public override void OnStart() => _aiDataStorm.Value = new AIDataStorm();
}
