using Client;

namespace Quorrels.AI;

/// <summary>Writes the numbers of his level into his tree.</summary>
public sealed class NodeUpdateConfigValuesForAI : TreeTask
{
    public override void OnStart() => Node.Get<AiDifficultyController>()!.UpdateTreeConfigValues();
}
