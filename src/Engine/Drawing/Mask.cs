namespace Engine;

/// <summary>Clips everything below its node to the node's rectangle, or to the shape of its image.</summary>
public class Mask : Component
{
    /// <summary>False to hide the graphics on the node of the mask.</summary>
    public bool ShowGraphic { get; set; } = true;

    /// <summary>How much smaller than the rectangle the opening is on each side. Negative values make it larger.</summary>
    public Edges Padding { get; set; }
}
