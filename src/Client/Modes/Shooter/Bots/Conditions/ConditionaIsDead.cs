using Client;

namespace Quorrels.AI;

/// <summary>Whether the character is knocked out.</summary>
public sealed class ConditionaIsDead : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Character.Condition == CharacterCondition.Dead;
}
