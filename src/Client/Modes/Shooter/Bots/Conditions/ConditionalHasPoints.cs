/*
 * Holds while the list contains at least one point.
 */
using Client;

namespace Quorrels.AI;

public sealed class ConditionalHasPoints : Conditional
{
    public SharedVector2List vector2List = new();

    protected override bool Holds => vector2List.Value.Count > 0;
}
