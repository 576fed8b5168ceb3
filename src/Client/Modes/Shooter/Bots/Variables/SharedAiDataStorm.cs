/*
 * Shares an `AIDataStorm` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedAiDataStorm : SharedVariable<AIDataStorm>
{
    public static implicit operator SharedAiDataStorm(AIDataStorm value) => new() { Value = value };
}
