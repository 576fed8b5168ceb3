/*
 * Shares an `ExternalMoveNode` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedExternalMoveNode : SharedVariable<ExternalMoveNode>
{
    public static implicit operator SharedExternalMoveNode(ExternalMoveNode value) => new() { Value = value };
}
