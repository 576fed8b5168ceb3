/*
 * Gives tree tasks the bot's `AiDifficultyController`, through which they rewrite its settings.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedAiDifficultyController : SharedVariable<AiDifficultyController>
{
    public static implicit operator SharedAiDifficultyController(AiDifficultyController value) => new() { Value = value };
}
