namespace Client;

/// <summary>One line that points out of the storm.</summary>
public sealed class MarkerSettings
{
    public Line? Marker { get; set; }
    /// <summary>Sits at the end of the line and points along it.</summary>
    public Node? Tip { get; set; }
    /// <summary>It has a length of its own, and does not reach to the safe circle.</summary>
    public bool setMarkerEndPoint { get; set; } = true;
    public float markerLength { get; set; } = 5;
    public bool DisableAfterTime { get; set; }
    public float EnabledDuration { get; set; }
}
