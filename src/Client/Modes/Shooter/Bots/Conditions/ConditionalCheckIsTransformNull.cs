using Client;

namespace Quorrels.AI;

/// <summary>Whether the node exists. The name says the opposite.</summary>
public sealed class ConditionalCheckIsTransformNull : Conditional
{
    public SharedVariable<Node?> transformToCheckFor = new();

    protected override bool Holds => transformToCheckFor.Value.IsAlive();
}
