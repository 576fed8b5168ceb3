using Client;

namespace Quorrels.AI;

/// <summary>Is he knocked out?</summary>
public sealed class ConditionaIsDead : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => who.Character.Condition == CharacterCondition.Dead;
}
