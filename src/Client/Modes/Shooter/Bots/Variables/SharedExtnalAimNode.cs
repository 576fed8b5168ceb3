/*
 * Shares an `ExternalAimNode` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedExtnalAimNode : SharedVariable<ExternalAimNode>
{
    public static implicit operator SharedExtnalAimNode(ExternalAimNode value) => new() { Value = value };
}
