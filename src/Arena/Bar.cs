/*
 * Stores what a bar shows without clamping it; Health passes a share from 0 to 1.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Bar : Component
{
    public float Value { get; set; }
    public bool Shown { get; set; }
    public Color Color { get; set; }
    public int Parts { get; set; }
}
