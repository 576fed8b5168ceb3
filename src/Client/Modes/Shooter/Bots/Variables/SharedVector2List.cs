/*
 * Shares a list of points between tree tasks, which starts empty instead of null.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedVector2List : SharedVariable<List<Vector2>>
{
    public SharedVector2List() => Value = [];

    public static implicit operator SharedVector2List(List<Vector2> value) => new() { Value = value };
}
