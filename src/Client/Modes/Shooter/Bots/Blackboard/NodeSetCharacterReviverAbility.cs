/*
 * Shares the character's CharacterReviverAbility, even from an inactive node; if none is found,
 * the variable keeps its value.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetCharacterReviverAbility : NodeSetPart<CharacterReviverAbility>
{
    public SharedCharacterReviverAbility sharedCharacterReviverAbility = new();

    protected override CharacterReviverAbility Part { set => sharedCharacterReviverAbility.Value = value; }
}
