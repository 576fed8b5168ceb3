using System.Collections.Concurrent;
using SkiaSharp;

namespace Engine;

/// <summary>A typeface in one weight and slant. The game's own typeface is Roboto.</summary>
public class Font
{
    static readonly Dictionary<(int Weight, bool Italic), Font> sRobotoFonts = [];
    static readonly Dictionary<int, Font?> sFallbackFonts = [];

    readonly ThreadLocal<SkiaSharp.HarfBuzz.SKShaper> mShaper;
    readonly SKFont mPlain;
    readonly ConcurrentDictionary<float, SKFont> mSizes = [];

    Font(SKTypeface typeface)
    {
        Typeface = typeface;
        mPlain = new(typeface);
        IsColored = typeface.FamilyName.Contains("Emoji", StringComparison.OrdinalIgnoreCase);
        mShaper = new(() => new(typeface));
    }

    internal SKTypeface Typeface { get; }

    internal SkiaSharp.HarfBuzz.SKShaper Shaper => mShaper.Value!;

    internal bool IsColored { get; }

    /// <summary>The font in one size, ready for drawing. All texts share it.</summary>
    internal SKFont OfSize(float size) => mSizes.GetOrAdd(size, static (height, typeface) =>
        new(typeface, height) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias }, Typeface);

    internal bool Has(int codePoint) => mPlain.ContainsGlyph(codePoint);

    /// <summary>Loads one of the game's fonts by its file name, such as <c>Roboto-Bold</c>; null if there is none.</summary>
    internal static Font? Find(string name)
    {
        var file = Path.Combine(Folder, name + ".ttf");
        return File.Exists(file) ? new(SKTypeface.FromFile(file)) : null;
    }

    internal static Font Roboto(int weight, bool italic)
    {
        lock (sRobotoFonts)
        {
            if (sRobotoFonts.TryGetValue((weight, italic), out var font)) return font;
            string weightName = weight switch
            {
                < 350 => "Light",
                < 450 => "Regular",
                < 550 => "Medium",
                < 650 => "SemiBold",
                < 750 => "Bold",
                < 850 => "ExtraBold",
                _ => "Black",
            };
            string name = $"Roboto-{weightName}";
            if (italic) name = weightName == "Regular" ? "Roboto-Italic" : name + "Italic";
            font = Find(name) ?? new(SKTypeface.Default);
            sRobotoFonts.Add((weight, italic), font);
            return font;
        }
    }

    /// <summary>Finds a font of this machine for a character that Roboto lacks; null if there is none.</summary>
    internal static Font? For(int codePoint)
    {
        lock (sFallbackFonts)
        {
            if (sFallbackFonts.TryGetValue(codePoint, out var font)) return font;
            font = FindFallback(codePoint);
            sFallbackFonts.Add(codePoint, font);
            return font;
        }
    }

    static Font? FindFallback(int codePoint)
    {
        // "Zsye" asks for coloured emoji. Without it a symbol font might be found, which has only their outlines.
        string[]? languages = IsEmoji(codePoint) ? ["und-Zsye"] : null;
        var typeface = SKFontManager.Default.MatchCharacter(familyName: null, SKFontStyle.Normal, languages, codePoint);
        if (typeface == null) return null;
        // One font for each typeface, since texts draw neighbouring letters together if they have the same font.
        foreach (var known in sFallbackFonts.Values)
            if (known?.Typeface.FamilyName == typeface.FamilyName) return known;
        return new(typeface);
    }

    // The Unicode blocks of pictographs, of symbols and dingbats, and of further symbols and arrows.
    static bool IsEmoji(int codePoint) => codePoint is >= 0x1F000 and <= 0x1FAFF or >= 0x2600 and <= 0x27BF or >= 0x2B00 and <= 0x2BFF;

    internal static string Folder => Path.Combine(AppContext.BaseDirectory, "fonts");
}
