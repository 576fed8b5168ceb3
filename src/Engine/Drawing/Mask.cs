namespace Engine;

/// <summary>Cuts off all below its node that leaves the rectangle, or the shape of the picture that the node shows.</summary>
public class Mask : Component
{
    public bool ShowGraphic { get; set; } = true;

    /// <summary>Makes the opening smaller; negative: larger.</summary>
    public Edges Padding { get; set; }
}
