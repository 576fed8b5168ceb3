using Client;

namespace Quorrels.AI;

/// <summary>Is there anybody at all?</summary>
public sealed class ConditionalCheckPwControllerIsNotNull : ConditionalAboutPlayer
{
    protected override bool HoldsFor(PWInputController who) => true;
}
