/*
 * Shares a `PWInputController` between tree tasks; null is allowed and means none.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedPwInputController : SharedVariable<PWInputController?>
{
    public static implicit operator SharedPwInputController(PWInputController? value) => new() { Value = value };
}
