using System.Numerics;

namespace Maps;

/// <summary>A door of the prison.</summary>
public sealed class MapGate
{
    public string Kind { get; init; } = "";

    /// <summary>True for the doors of cells, which open once at the start of the match.</summary>
    public bool IsCell => Kind is "DOUBLE" or "SIDE" or "SINGLE";

    /// <summary>True for the entrance gate.</summary>
    public bool IsMain => Kind == "MAIN";

    /// <summary>True for doors that lead outside.</summary>
    public bool LeadsOut => Rooms.Contains(0);
    public Vector2 At { get; init; }
    public string Skeleton { get; init; } = "";
    public string Skin { get; init; } = "";
    public int[] Rooms { get; init; } = [];

    /// <summary>Part of the shut door that stops steps, shots and sight; null for the doors of cells.</summary>
    public MapBox? High { get; init; }
    /// <summary>Part of the shut door that stops only steps.</summary>
    public MapBox? Low { get; init; }
    /// <summary>Area in which players open the door by standing there; null for the doors of cells and for the entrance gate.</summary>
    public MapBox? Zone { get; init; }
    /// <summary>Image of the force field that is shown while a captured robber stands at the gate; null if there is none.</summary>
    public string? Force { get; init; }
    /// <summary>In cops and robbers: share of all tasks that must be done before the main gate opens, from 0 to 1; null for other doors.</summary>
    public float? Opens { get; init; }
}
