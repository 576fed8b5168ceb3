using Client;

namespace Quorrels.AI;

/// <summary>Writes the numbers of his level into his tree.</summary>
public sealed class NodeUpdateConfigValuesForAI : TreeTask
{
    public SharedAiDifficultyController DifficultyController = new();

    public override void OnStart() => DifficultyController.Value.UpdateTreeConfigValues();
}
