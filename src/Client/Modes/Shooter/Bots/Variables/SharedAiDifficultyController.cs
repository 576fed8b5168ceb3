using Client;

namespace Quorrels.AI;

/// <summary>Who knows the numbers of his level.</summary>
public sealed class SharedAiDifficultyController : SharedVariable<AiDifficultyController>
{
    public static implicit operator SharedAiDifficultyController(AiDifficultyController value) => new() { Value = value };
}
