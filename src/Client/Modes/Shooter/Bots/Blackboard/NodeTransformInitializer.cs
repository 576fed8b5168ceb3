using Client;

namespace Quorrels.AI;

/// <summary>Creates an empty node once, for other tasks to move around.</summary>
public sealed class NodeTransformInitializer : TreeTask
{
    public SharedVariable<Node?> sharedTransform = new();
    public string transformName = "";

    public override void OnStart()
    {
        if (!sharedTransform.Value.IsAlive()) sharedTransform.Value = new Node(transformName);
    }
}
