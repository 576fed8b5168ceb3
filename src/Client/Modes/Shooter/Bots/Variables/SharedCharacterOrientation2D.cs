using Client;

namespace Quorrels.AI;

/// <summary>Where he looks.</summary>
public sealed class SharedCharacterOrientation2D : SharedVariable<Facing>
{
    public static implicit operator SharedCharacterOrientation2D(Facing value) => new() { Value = value };
}
