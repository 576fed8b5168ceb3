namespace VelMora;

/// <summary>One control that a step frames.</summary>
public sealed class HighlightItem
{
    public string id { get; set; } = "";
    public HighlightItemType type { get; set; }

    /// <summary>A tap on the frame ends the step and does what the control does.</summary>
    public bool canClick { get; set; }

    /// <summary>Followed in place of what the control does.</summary>
    public string clickDeeplink { get; set; } = "";

    /// <summary>How far the frame reaches beyond the control: left, top, right, bottom. All zero is the frame's own measure.</summary>
    public Vector4 higlightRectOffset { get; set; }

    /// <summary>Text and hand belong to this one.</summary>
    public bool showPointer { get; set; }
}
