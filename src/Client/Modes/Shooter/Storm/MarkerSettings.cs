namespace Client;

/// <summary>Settings of a line that points to the safe zone.</summary>
public sealed class MarkerSettings
{
    public Line? Marker { get; set; }
    /// <summary>Node at the end of the line, turned in the direction of the line.</summary>
    public Node? Tip { get; set; }
    /// <summary>True if the line has a fixed length; false if it reaches to the safe zone.</summary>
    public bool setMarkerEndPoint { get; set; } = true;
    public float markerLength { get; set; } = 5;
    public bool DisableAfterTime { get; set; }
    public float EnabledDuration { get; set; }
}
