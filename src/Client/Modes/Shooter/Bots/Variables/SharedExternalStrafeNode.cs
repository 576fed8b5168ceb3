/*
 * Shares an `ExternalStrafeNode` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedExternalStrafeNode : SharedVariable<ExternalStrafeNode>
{
    public static implicit operator SharedExternalStrafeNode(ExternalStrafeNode value) => new() { Value = value };
}
