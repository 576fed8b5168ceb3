using Client;

namespace Quorrels.AI;

/// <summary>The controls of several figures.</summary>
public sealed class SharedPwInputControllerList : SharedVariable<List<PWInputController>>
{
    public SharedPwInputControllerList() => Value = [];
}
