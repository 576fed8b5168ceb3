namespace VelMora;

/// <summary>A control that a step of a guided tour highlights.</summary>
public sealed class HighlightItem
{
    public string id { get; set; } = "";
    public HighlightItemType type { get; set; }

    /// <summary>True if a tap on the control ends the step and does what the control does.</summary>
    public bool canClick { get; set; }

    /// <summary>Link that a tap follows instead of the control's own action.</summary>
    public string clickDeeplink { get; set; } = "";

    /// <summary>Distance that the frame reaches beyond the control: left, top, right, bottom. If all are zero, the defaults for the shape apply.</summary>
    public Vector4 higlightRectOffset { get; set; }

    /// <summary>True if text and hand are shown next to this control.</summary>
    public bool showPointer { get; set; }
}
