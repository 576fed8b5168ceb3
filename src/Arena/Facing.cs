/*
 * Holds the facing state of an ability as independent values; setting one leaves the others
 * unchanged.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public class Facing : Ability
{
    public FacingMode Mode { get; set; }
    public bool FacesRight { get; set; }
    public bool StartsRight { get; set; }
    public Vector2 Direction { get; set; }
}
