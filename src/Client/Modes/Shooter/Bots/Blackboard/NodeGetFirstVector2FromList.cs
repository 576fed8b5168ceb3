/*
 * Copies the first point of a list into a shared variable; if the list is null or empty, the
 * variable keeps its earlier value.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeGetFirstVector2FromList : TreeTask
{
    public SharedVector2List vector2List = new();
    public SharedVariable<Vector2> firstVector = new();

    public override void OnStart()
    {
        if (vector2List.Value is [var first, ..]) firstVector.Value = first;
    }
}
