using Client;

namespace Quorrels.AI;

/// <summary>What lets him walk on between two thoughts.</summary>
public sealed class SharedExternalMoveNode : SharedVariable<ExternalMoveNode>
{
    public static implicit operator SharedExternalMoveNode(ExternalMoveNode value) => new() { Value = value };
}
