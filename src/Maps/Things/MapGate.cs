using System.Numerics;

namespace Maps;

/// <summary>A door that moves.</summary>
public sealed class MapGate
{
    public string Kind { get; init; } = "";

    /// <summary>The doors of the cells open once, when it begins.</summary>
    public bool IsCell => Kind is "DOUBLE" or "SIDE" or "SINGLE";

    /// <summary>The way out of the prison opens late.</summary>
    public bool IsMain => Kind == "MAIN";

    /// <summary>Behind it is no room any more.</summary>
    public bool LeadsOut => Rooms.Contains(0);
    public Vector2 At { get; init; }
    public string Skeleton { get; init; } = "";
    public string Skin { get; init; } = "";
    public int[] Rooms { get; init; } = [];
    public MapBox? High { get; init; }
    public MapBox? Low { get; init; }
    public MapBox? Zone { get; init; }
    public string? Force { get; init; }
    /// <summary>Share of all tasks that opens it.</summary>
    public float? Opens { get; init; }
}
