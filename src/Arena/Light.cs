/*
 * Component that carries a single radius, 0 until it is set.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Light : Component
{
    public float Radius { get; set; }
}
