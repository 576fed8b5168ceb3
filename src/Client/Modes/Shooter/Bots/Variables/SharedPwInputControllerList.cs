/*
 * Shares a list of controllers between tree tasks. It starts empty, not null, and a conversion
 * replaces that list.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedPwInputControllerList : SharedVariable<List<PWInputController>>
{
    public SharedPwInputControllerList() => Value = [];

    public static implicit operator SharedPwInputControllerList(List<PWInputController> value) => new() { Value = value };
}
