/*
 * Shares a `Pool` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedMultipleSpawner : SharedVariable<Pool>
{
    public static implicit operator SharedMultipleSpawner(Pool value) => new() { Value = value };
}
