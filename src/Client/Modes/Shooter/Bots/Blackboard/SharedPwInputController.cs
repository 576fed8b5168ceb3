using Client;

namespace Quorrels.AI;

/// <summary>The controls of one figure.</summary>
public sealed class SharedPwInputController : SharedVariable<PWInputController?>;
