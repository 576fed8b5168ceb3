/*
 * Adds a typed value, which starts as the default of T.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class SharedVariable<T> : SharedVariable
{
    public T Value { get; set; } = default!;
}
