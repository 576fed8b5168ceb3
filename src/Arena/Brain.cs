/*
 * Holds the settings of a brain, with separate layers for targets and allies; both strings start
 * empty, not null.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Brain : Component
{
    public string TeamId { get; set; } = "";
    public string Route { get; set; } = "";
    public float Radius { get; set; }
    public Layers Targets { get; set; }
    public Layers Allies { get; set; }
    public void Reset() => throw new NotImplementedException();
}
