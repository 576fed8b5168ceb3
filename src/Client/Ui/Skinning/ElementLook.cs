namespace Client;

/// <summary>What the looks of pictures and of texts share. What a look leaves out stays as the template has it.</summary>
public abstract class ElementLook
{
    /// <summary>A name of the style sheet, for surfaces and texts.</summary>
    public string? style;
    public Color? color;
    public Vector2? shadow, outline;
    public Color? shadowColor, oultlineColor;
}
