using Client;

namespace Quorrels.AI;

/// <summary>Makes an empty node for other tasks to move about, once.</summary>
public sealed class NodeTransformInitializer : TreeTask
{
    public SharedVariable<Node?> sharedTransform = new();
    public string transformName = "";

    public override void OnStart()
    {
        if (!sharedTransform.Value.IsAlive()) sharedTransform.Value = new Node(transformName);
    }
}
