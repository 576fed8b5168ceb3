using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;
using Svg.Skia.TypefaceProviders;

namespace Engine;

/// <summary>An SVG file, from which one or more images are rendered.</summary>
sealed class SvgArt
{
    /// <summary>Groups that are rendered separately: the shadow on the ground, the object itself, and its glow at night.</summary>
    static readonly string[] sParts = ["shadow", "body", "glow"];

    static readonly Lazy<ITypefaceProvider[]> sFonts = new(FindFonts);

    readonly XElement mRoot;

    SvgArt(XElement root, SKRect box)
    {
        mRoot = root;
        Box = box;
    }

    /// <summary>Area of the whole drawing in its own units. Its origin may lie anywhere.</summary>
    internal SKRect Box { get; }

    /// <summary>Parses an SVG file; null if it has no size, like the skins of figures.</summary>
    internal static SvgArt? Read(string text)
    {
        var root = XElement.Parse(text, LoadOptions.PreserveWhitespace);
        if ((string?)root.Attribute("viewBox") is not { } view) return null;
        var n = view.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(v => float.Parse(v, CultureInfo.InvariantCulture)).ToArray();
        return n is [var left, var top, var width, var height] && width > 0 && height > 0 ? new(root, SKRect.Create(left, top, width, height)) : null;
    }

    /// <summary>Names of the parts that are rendered separately; a single empty name if there are none.</summary>
    internal IReadOnlyList<string> Parts
    {
        get
        {
            var found = sParts.Where(HasPart).ToArray();
            return found.Length == 0 ? [""] : found;
        }
    }

    bool HasPart(string name) => mRoot.Elements().Any(element => (string?)element.Attribute("id") == name);

    internal SKBitmap Draw(string part, float scale)
    {
        var text = part == "" ? mRoot.ToString(SaveOptions.DisableFormatting) : Only(part).ToString(SaveOptions.DisableFormatting);
        return Draw(text, Box, scale);
    }

    /// <summary>Renders the text of an SVG file to a bitmap as large as the scaled box.</summary>
    internal static SKBitmap Draw(string text, SKRect box, float scale)
    {
        // Without the small tolerance, a rounding error could add a pixel.
        var info = new SKImageInfo((int)MathF.Ceiling(box.Width * scale - .001f),
            (int)MathF.Ceiling(box.Height * scale - .001f), SKColorType.Rgba8888, SKAlphaType.Premul);
        var bitmap = new SKBitmap(info);
        bitmap.Erase(SKColors.Transparent);
        using var svg = Load(text);
        if (svg.Picture is not { } picture) return bitmap;
        using var canvas = new SKCanvas(bitmap);
        // The library's picture may have another origin and size than the box. It is fitted into the bitmap.
        canvas.Scale(scale * box.Width / picture.CullRect.Width, scale * box.Height / picture.CullRect.Height);
        canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
        canvas.DrawPicture(picture);
        return bitmap;
    }

    static ITypefaceProvider[] FindFonts()
    {
        if (!Directory.Exists(Font.Folder)) return [];
        var files = Directory.EnumerateFiles(Font.Folder, "*.ttf").Order(StringComparer.Ordinal);
        return [.. files.Select(file => new CustomTypefaceProvider(file))];
    }

    internal static SKSvg Load(string text)
    {
        var svg = new SKSvg();
        foreach (var font in sFonts.Value) svg.Settings.TypefaceProviders?.Insert(0, font);
        svg.FromSvg(text);
        return svg;
    }

    XElement Only(string part)
    {
        var copy = new XElement(mRoot);
        copy.Elements().Where(e => (string?)e.Attribute("id") is { } id && id != part && sParts.Contains(id)).Remove();
        return copy;
    }
}
