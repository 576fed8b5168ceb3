using Client;

namespace Quorrels.AI;

/// <summary>Writes the settings of the bot's difficulty level into its behaviour tree.</summary>
public sealed class NodeUpdateConfigValuesForAI : TreeTask
{
    public SharedAiDifficultyController DifficultyController = new();

    public override void OnStart() => DifficultyController.Value.UpdateTreeConfigValues();
}
