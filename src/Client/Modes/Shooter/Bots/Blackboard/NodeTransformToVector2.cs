using Client;

namespace Quorrels.AI;

/// <summary>Stores the position of a node, if the node exists.</summary>
public sealed class NodeTransformToVector2 : TreeTask
{
    public SharedVariable<Node?> transformRef = new();
    public SharedVariable<Vector2> vector2Position = new();

    public override void OnStart()
    {
        if (transformRef.Value.IsAlive()) vector2Position.Value = transformRef.Value.WorldPosition;
    }
}
