/*
 * Holds a map's state as plain properties; Layout starts null and can't be set from outside.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class MapView : Component
{
    public string Map { get; set; } = "";
    public MapLayout? Layout { get; private set; }
    public Node? Me { get; set; }
    public float Darkness { get; set; }
}
