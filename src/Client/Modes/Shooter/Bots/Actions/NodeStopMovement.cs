/*
 * Sets the bot's movement input to zero once, as the task starts.
 */
using Client;

namespace Quorrels.AI;

public sealed class NodeStopMovement : TreeTask
{
    public SharedPwInputController sharedPwInputController = new();

    public override void OnStart() => sharedPwInputController.Value!.Walking.Movement = Vector2.Zero;
}
