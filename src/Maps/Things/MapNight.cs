namespace Maps;

/// <summary>How dark a map is.</summary>
public sealed class MapNight
{
    public string Color { get; init; } = "#000000";

    /// <summary>Opacity of the darkness, from 0 to 1.</summary>
    public float Strength { get; init; }

    /// <summary>Radius of the light round the local player's figure; 0 for none.</summary>
    public float Player { get; init; }
}
