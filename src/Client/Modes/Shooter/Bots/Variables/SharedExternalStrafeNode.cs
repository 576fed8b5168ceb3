using Client;

namespace Quorrels.AI;

/// <summary>What lets him dodge on between two thoughts.</summary>
public sealed class SharedExternalStrafeNode : SharedVariable<ExternalStrafeNode>
{
    public static implicit operator SharedExternalStrafeNode(ExternalStrafeNode value) => new() { Value = value };
}
