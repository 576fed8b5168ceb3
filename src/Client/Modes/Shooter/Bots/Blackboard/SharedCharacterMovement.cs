using Client;

namespace Quorrels.AI;

/// <summary>His legs.</summary>
public sealed class SharedCharacterMovement : SharedVariable<Walking>;
