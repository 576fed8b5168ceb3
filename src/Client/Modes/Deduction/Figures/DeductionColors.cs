namespace Client;

/// <summary>The colours by which names tell who somebody is.</summary>
static class DeductionColors
{
    // light enough to be read on the pink carpets
    public static readonly Color Devil = FromRGB(255, 138, 138), Me = FromRGB(139, 224, 78);

    /// <summary>The same on a bright ground.</summary>
    public static readonly Color DevilOnPaper = FromRGB(216, 30, 91), PumbleOnPaper = FromRGB(47, 116, 208);

    static Color FromRGB(float r, float g, float b) => new(r / 255, g / 255, b / 255);

    /// <summary>A rim round whom I could catch now.</summary>
    public static readonly Material Target = Rims.Of(9, "#FF5A6E");
}
