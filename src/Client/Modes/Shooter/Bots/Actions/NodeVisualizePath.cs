using Client;

namespace Quorrels.AI;

/// <summary>Draws the way that he means to go, for those who look into his head.</summary>
public sealed class NodeVisualizePath : TreeTask
{
    public SharedVector2List path = new();
    public SharedVariable<Line> line = new();

    public override TreeStatus OnUpdate()
    {
        line.Value.Points = path.Value.ConvertAll(line.Value.Node.ToLocal);
        return TreeStatus.Running;
    }
}
