/*
 * Holds the settings of automatic aiming as plain properties; Marker and Target may be null, so
 * readers must check them first.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class AutoAim : Component
{
    public bool CanAim { get; set; }
    public bool Forced { get; set; }
    public bool Shoots { get; set; }
    public float ScanRadius { get; set; }
    public float ScanInterval { get; set; }
    public Layers Targets { get; set; }
    public Node? Marker { get; set; }
    public Node? Target { get; set; }
    public AimControl ControlWithoutTarget { get; set; }
}
