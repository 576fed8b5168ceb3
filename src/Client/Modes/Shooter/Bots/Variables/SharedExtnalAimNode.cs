using Client;

namespace Quorrels.AI;

/// <summary>What lets him aim on between two thoughts.</summary>
public sealed class SharedExtnalAimNode : SharedVariable<ExternalAimNode>
{
    public static implicit operator SharedExtnalAimNode(ExternalAimNode value) => new() { Value = value };
}
