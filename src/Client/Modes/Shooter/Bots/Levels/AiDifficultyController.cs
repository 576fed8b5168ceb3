using Client;

namespace Quorrels.AI;

/// <summary>Lets a tree ask for the numbers of its level again.</summary>
public sealed class AiDifficultyController : Component
{
    [Field] AiSetConfig aiSetConfig = null!;

    public void UpdateTreeConfigValues() => aiSetConfig.SetConfigInTree();
}
