namespace Client;

/// <summary>Base class for the looks of images and texts in a skin. What isn't set stays as the template has it.</summary>
public abstract class ElementLook
{
    /// <summary>Name of a style in the style sheet, for panels and texts.</summary>
    public string? style;
    public Color? color;
    public Vector2? shadow, outline;
    public Color? shadowColor, oultlineColor;
}
