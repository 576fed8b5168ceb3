using Client;

namespace Quorrels.AI;

/// <summary>Holds if the character exists, which the base class has already checked.</summary>
public sealed class ConditionalCheckPwControllerIsNotNull : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => true;
}
