/*
 * Holds the settings of a field of view and two arrays of nodes, which start empty rather than
 * null and can be replaced only from inside the class.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class ConeOfVision : Component
{
    public float Radius { get; set; }
    public float AllRadius { get; set; }
    public float Angle { get; set; }
    public float ScanInterval { get; set; }
    public Vector2 Direction { get; set; }
    public Layers Targets { get; set; }
    public Layers Obstacles { get; set; }
    public bool Shown { get; set; }
    public Node[] AllTargets { get; private set; } = [];
    public Node[] VisibleTargets { get; private set; } = [];
}
