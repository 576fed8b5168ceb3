/*
 * Shares a `Character` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacter : SharedVariable<Character>
{
    public static implicit operator SharedCharacter(Character value) => new() { Value = value };
}
