using Client;

namespace Quorrels.AI;

/// <summary>Is there such a node? The name says the opposite.</summary>
public sealed class ConditionalCheckIsTransformNull : Conditional
{
    public SharedVariable<Node?> transformToCheckFor = new();

    protected override bool Holds => transformToCheckFor.Value.IsAlive();
}
