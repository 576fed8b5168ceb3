/*
 * Describes one effect as plain data. Node, particles and sound are optional, and a new entry is
 * inactive until Active is set.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Feedback
{
    public string Label { get; set; } = "";
    public bool Active { get; set; }
    public Node? Show { get; set; }
    public Particles? Particles { get; set; }
    public Sound? Sound { get; set; }
    public float Shake { get; set; }
    public float Delay { get; set; }
    public float Time { get; set; }
}
