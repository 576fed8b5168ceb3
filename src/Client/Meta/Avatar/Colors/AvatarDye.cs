namespace Client;

/// <summary>Applies the colours of players to figures, and finds matching background colours.</summary>
static class AvatarDye
{
    const string kBase = "base", kShadow = "shadow", kHighlight = "highlight", kBlack = "000000";

    static readonly string[] BlueBGList = ["Gold", "Grey", "White", "Yellow"];
    static readonly string[] PurpleBGList = ["Orange", "Red", "Rose", "Pink", "Maroon", "Peach"];
    static readonly string[] DarkPurpleBGList = ["Aqua", "Green", "Dark Green", "Mint"];
    static readonly string[] PinkBGList = ["Purple", "Navy Blue", "Blue"];

    static GameObjectData Registry => GameManager.GetInstance().GameObjectData;

    /// <summary>Slots that keep their own colour.</summary>
    static List<string> UncoloredSlots => Registry.PlayerColorAttachmentsInfo.UncolorAttachments;

    /// <summary>True if no slot keeps its own colour. The whole figure is then tinted at once.</summary>
    static bool TintsWholeFigure => UncoloredSlots.Count == 0;

    public static ColorInfo? Find(int colorId) => Registry.Colors.Find(color => color.Id == colorId);

    /// <summary>Gives a figure the colour of its player, with a tone of its own for shadows and highlights.</summary>
    public static void Dye(Skeleton figure, ColorInfo color)
    {
        if (TintsWholeFigure)
        {
            figure.Color = color.Color;
            return;
        }
        figure.Tone(kBase, color.Color);
        figure.Tone(kShadow, color.ShadowColor);
        figure.Tone(kHighlight, color.HighlightColor);
    }

    /// <summary>Tints a figure with a single colour, except for the slots that keep their own.</summary>
    public static void Tint(Skeleton figure, Color color)
    {
        if (TintsWholeFigure || figure.Data == null)
        {
            figure.Color = color;
            return;
        }
        foreach (var slot in figure.Slots)
            if (!UncoloredSlots.Contains(slot.Name) && !IsTone(slot.Name)) slot.Tint = color;
    }

    /// <summary>Background colours on which a figure of that colour stands out, as hex codes.</summary>
    public static (string Background, string Gradient) Behind(int colorId) => Find(colorId)?.Name switch
    {
        { } name when BlueBGList.Contains(name) => ("597EF1", "AF88FF"),
        { } name when PurpleBGList.Contains(name) => ("AF88FF", "D966FF"),
        { } name when DarkPurpleBGList.Contains(name) => ("D966FF", "FF95CF"),
        { } name when PinkBGList.Contains(name) => ("FF95CF", "597EF1"),
        _ => (kBlack, kBlack),
    };

    // Skeleton.Slots also lists the tones of a slot, such as body_shadow beside body. If they were tinted as well, the colour would be applied twice.
    static bool IsTone(string slot) => slot[(slot.LastIndexOf('_') + 1)..] is kBase or kShadow or kHighlight;
}
