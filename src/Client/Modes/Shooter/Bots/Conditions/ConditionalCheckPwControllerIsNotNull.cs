using Client;

namespace Quorrels.AI;

public sealed class ConditionalCheckPwControllerIsNotNull : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => true;
}
