using Client;

namespace Quorrels.AI;

/// <summary>His health.</summary>
public sealed class SharedCharacterHealth : SharedVariable<Health>
{
    public static implicit operator SharedCharacterHealth(Health value) => new() { Value = value };
}
