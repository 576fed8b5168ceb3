/*
 * Removes the first point from the shared list itself, and leaves an empty list as it is.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeRemoveFirstVector2List : TreeTask
{
    public SharedVector2List vector2List = new();

    public override void OnStart()
    {
        if (vector2List.Value.Count > 0) vector2List.Value.RemoveAt(0);
    }
}
