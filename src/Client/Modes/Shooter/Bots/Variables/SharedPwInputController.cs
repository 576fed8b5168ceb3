using Client;

namespace Quorrels.AI;

/// <summary>The controls of one figure.</summary>
public sealed class SharedPwInputController : SharedVariable<PWInputController?>
{
    public static implicit operator SharedPwInputController(PWInputController? value) => new() { Value = value };
}
