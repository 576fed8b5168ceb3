/*
 * Shares a `CharacterReviverAbility` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterReviverAbility : SharedVariable<CharacterReviverAbility>
{
    public static implicit operator SharedCharacterReviverAbility(CharacterReviverAbility value) => new() { Value = value };
}
