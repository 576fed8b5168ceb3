/*
 * Shares a `Facing` between tree tasks; converting one creates a new variable.
 */
using Client;

namespace Quorrels.AI;

public sealed class SharedCharacterOrientation2D : SharedVariable<Facing>
{
    public static implicit operator SharedCharacterOrientation2D(Facing value) => new() { Value = value };
}
