using Client;

namespace Quorrels.AI;

/// <summary>Finds how he helps friends up.</summary>
public sealed class NodeSetCharacterReviverAbility : NodeSetPart<CharacterReviverAbility>
{
    public SharedCharacterReviverAbility sharedCharacterReviverAbility = new();

    protected override CharacterReviverAbility Part { set => sharedCharacterReviverAbility.Value = value; }
}
