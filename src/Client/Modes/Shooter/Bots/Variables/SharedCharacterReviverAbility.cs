using Client;

namespace Quorrels.AI;

/// <summary>How he helps friends up.</summary>
public sealed class SharedCharacterReviverAbility : SharedVariable<CharacterReviverAbility>
{
    public static implicit operator SharedCharacterReviverAbility(CharacterReviverAbility value) => new() { Value = value };
}
