using Client;

namespace Quorrels.AI;

/// <summary>Places on the map.</summary>
public sealed class SharedVector2List : SharedVariable<List<Vector2>>
{
    public SharedVector2List() => Value = [];

    public static implicit operator SharedVector2List(List<Vector2> value) => new() { Value = value };
}
