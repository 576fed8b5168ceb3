using Client;

namespace Quorrels.AI;

/// <summary>Lets a behaviour tree read the settings of its difficulty level again.</summary>
public sealed class AiDifficultyController : Component
{
    [Field] AiSetConfig aiSetConfig = null!;

    public void UpdateTreeConfigValues() => aiSetConfig.SetConfigInTree();
}
