using Client;

namespace Quorrels.AI;

/// <summary>His legs.</summary>
public sealed class SharedCharacterMovement : SharedVariable<Walking>
{
    public static implicit operator SharedCharacterMovement(Walking value) => new() { Value = value };
}
