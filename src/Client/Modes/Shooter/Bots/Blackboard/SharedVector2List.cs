using Client;

namespace Quorrels.AI;

/// <summary>Places on the map.</summary>
public sealed class SharedVector2List : SharedVariable<List<Vector2>>
{
    public SharedVector2List() => Value = [];
}
