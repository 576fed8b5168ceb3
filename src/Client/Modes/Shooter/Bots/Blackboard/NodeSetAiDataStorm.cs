using Client;

namespace Quorrels.AI;

public sealed class NodeSetAiDataStorm : TreeTask
{
    public SharedAiDataStorm _aiDataStorm = new();

    public override void OnStart() => _aiDataStorm.Value = new AIDataStorm();
}
