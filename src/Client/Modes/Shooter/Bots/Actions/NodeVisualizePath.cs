/*
 * Rebuilds the line's points from the shared path in each update, converting them with the line's
 * own node, and keeps running.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Draws the bot's path for debugging.</summary>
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
