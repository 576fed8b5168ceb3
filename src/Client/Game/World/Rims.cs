namespace Client;

/// <summary>Bright lines round what can be used or caught.</summary>
static class Rims
{
    /// <summary>Seen from afar, and at hand.</summary>
    public static readonly Material Near = Of(6, "#FFF7E8"), InRange = Of(9, "#FFD23F");

    public static Material Of(float width, string color)
    {
        var rim = new Material("Outline");
        rim.Set("_OutlineWidth", width);
        rim.Set("_OutlineColor", Color.Parse(color)!.Value);
        return rim;
    }
}
