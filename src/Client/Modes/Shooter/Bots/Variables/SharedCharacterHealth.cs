/*
 * Shares a `Health` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterHealth : SharedVariable<Health>
{
    public static implicit operator SharedCharacterHealth(Health value) => new() { Value = value };
}
