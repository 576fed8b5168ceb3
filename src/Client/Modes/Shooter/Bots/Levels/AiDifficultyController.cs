using Client;

namespace Quorrels.AI;

/// <summary>Lets the tasks of a behaviour tree write the bot's difficulty settings into the tree.</summary>
public sealed class AiDifficultyController : Component
{
    [Field] AiSetConfig aiSetConfig = null!;

    public void UpdateTreeConfigValues() => aiSetConfig.SetConfigInTree();
}
