using Client;

namespace Quorrels.AI;

/// <summary>Writes down where a node is, if there is one.</summary>
public sealed class NodeTransformToVector2 : TreeTask
{
    public SharedVariable<Node?> transformRef = new();
    public SharedVariable<Vector2> vector2Position = new();

    public override void OnStart()
    {
        if (transformRef.Value.IsAlive()) vector2Position.Value = transformRef.Value.WorldPosition;
    }
}
