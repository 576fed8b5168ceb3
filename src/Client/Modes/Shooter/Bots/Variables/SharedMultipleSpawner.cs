using Client;

namespace Quorrels.AI;

/// <summary>The pool of something that he may put on the map.</summary>
public sealed class SharedMultipleSpawner : SharedVariable<Pool>
{
    public static implicit operator SharedMultipleSpawner(Pool value) => new() { Value = value };
}
