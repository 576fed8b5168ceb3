namespace Client;

/// <summary>The colours by which names and things tell what they are.</summary>
static class DeductionColors
{
    public static readonly Color Devil = Color.Parse("#FF5A6E")!.Value, Me = Color.Parse("#8BE04E")!.Value;

    /// <summary>A rim round whom I could catch now.</summary>
    public static readonly Material Target = Rim(9, "#FF5A6E");

    /// <summary>Rims of what can be used: from afar, and at hand.</summary>
    public static readonly Material Near = Rim(6, "#FFF7E8"), InRange = Rim(9, "#FFD23F");

    static Material Rim(float width, string color)
    {
        var rim = new Material("Outline");
        rim.Set("_OutlineWidth", width);
        rim.Set("_OutlineColor", Color.Parse(color)!.Value);
        return rim;
    }
}
