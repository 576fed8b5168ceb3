using Client;

namespace Quorrels.AI;

/// <summary>What he knows of the storm.</summary>
public sealed class SharedAiDataStorm : SharedVariable<AIDataStorm>
{
    public static implicit operator SharedAiDataStorm(AIDataStorm value) => new() { Value = value };
}
