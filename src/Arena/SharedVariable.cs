/*
 * Gives variables of different value types a common base with a name.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public abstract class SharedVariable
{
    public string Name { get; private set; } = "";
}
