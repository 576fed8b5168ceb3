namespace Client;

/// <summary>Colours that show a player's role, and the outline of a possible victim.</summary>
static class DeductionColors
{
    /// <summary>Colours of the names above the figures. They are light enough to be readable on the pink carpets.</summary>
    public static readonly Color Devil = FromRGB(255, 138, 138), Me = FromRGB(139, 224, 78);

    /// <summary>Role colours for text on a bright background.</summary>
    public static readonly Color DevilOnPaper = FromRGB(216, 30, 91), PumbleOnPaper = FromRGB(47, 116, 208);

    static Color FromRGB(float r, float g, float b) => new(r / 255, g / 255, b / 255);

    /// <summary>Outline of the player whom a devil can kill now, or of the robber nearest to a cop.</summary>
    public static readonly Material Target = OutlineMaterials.Create(width: 9, "#FF5A6E");
}
