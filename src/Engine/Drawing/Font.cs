using System.Collections.Concurrent;
using SkiaSharp;

namespace Engine;

/// <summary>One cut of a typeface; the game's own is Roboto.</summary>
public class Font
{
    static readonly Dictionary<(int Weight, bool Italic), Font> sOwn = [];
    static readonly Dictionary<int, Font?> sOthers = [];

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

    /// <summary>Ready to draw letters of that height; all texts share it.</summary>
    internal SKFont OfSize(float size) => mSizes.GetOrAdd(size, static (height, typeface) =>
        new(typeface, height) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias }, Typeface);

    internal bool Has(int sign) => mPlain.ContainsGlyph(sign);

    /// <summary>Finds a cut by its file's name: <c>Roboto-Bold</c>.</summary>
    internal static Font? Find(string name)
    {
        var file = Path.Combine(Folder, name + ".ttf");
        return File.Exists(file) ? new(SKTypeface.FromFile(file)) : null;
    }

    internal static Font Roboto(int weight, bool italic)
    {
        lock (sOwn)
        {
            if (sOwn.TryGetValue((weight, italic), out var font)) return font;
            string cut = weight switch
            {
                < 350 => "Light",
                < 450 => "Regular",
                < 550 => "Medium",
                < 650 => "SemiBold",
                < 750 => "Bold",
                < 850 => "ExtraBold",
                _ => "Black",
            };
            string name = italic ? cut == "Regular" ? "Roboto-Italic" : $"Roboto-{cut}Italic" : $"Roboto-{cut}";
            return sOwn[(weight, italic)] = Find(name) ?? new(SKTypeface.Default);
        }
    }

    /// <summary>A font of this machine that has a sign which ours lacks; null if none has.</summary>
    internal static Font? For(int sign)
    {
        lock (sOthers)
        {
            if (sOthers.TryGetValue(sign, out var font)) return font;
            // "Zsye" asks for coloured emoji, which symbol fonts also have, but as bare outlines
            var typeface = SKFontManager.Default.MatchCharacter(null, SKFontStyle.Normal, IsEmoji(sign) ? ["und-Zsye"] : null, sign);
            if (typeface == null) return sOthers[sign] = null;
            foreach (var known in sOthers.Values)
                if (known?.Typeface.FamilyName == typeface.FamilyName) return sOthers[sign] = known;
            return sOthers[sign] = new(typeface);
        }
    }

    static bool IsEmoji(int sign) => sign is >= 0x1F000 and <= 0x1FAFF or >= 0x2600 and <= 0x27BF or >= 0x2B00 and <= 0x2BFF;

    internal static string Folder => Path.Combine(AppContext.BaseDirectory, "fonts");
}
