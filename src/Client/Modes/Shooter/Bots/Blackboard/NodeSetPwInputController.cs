/*
 * Shares the character's PWInputController, from which other tasks reach its actor, weapons and
 * position.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeSetPwInputController : NodeSetPart<PWInputController>
{
    public SharedPwInputController sharedPwInputController = new();

    protected override PWInputController Part { set => sharedPwInputController.Value = value; }
}
