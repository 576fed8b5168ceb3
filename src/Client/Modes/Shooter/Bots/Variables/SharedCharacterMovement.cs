/*
 * Shares a `Walking` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterMovement : SharedVariable<Walking>
{
    public static implicit operator SharedCharacterMovement(Walking value) => new() { Value = value };
}
