using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;
using Svg.Skia.TypefaceProviders;

namespace Engine;

/// <summary>An SVG file as the source of one or more pictures.</summary>
sealed class SvgArt
{
    /// <summary>Groups that are shown one by one: what lies on the ground, what stands, what shines at night.</summary>
    static readonly string[] sParts = ["shadow", "body", "glow"];

    static readonly Lazy<ITypefaceProvider[]> sFonts = new(() =>
        [.. Directory.Exists(Font.Folder)
            ? Directory.EnumerateFiles(Font.Folder, "*.ttf").Order(StringComparer.Ordinal).Select(f => new CustomTypefaceProvider(f))
            : []]);

    readonly XElement mRoot;

    SvgArt(XElement root, SKRect box) => (mRoot, Box) = (root, box);

    /// <summary>The whole picture in its own units; 0,0 may lie anywhere.</summary>
    internal SKRect Box { get; }

    /// <summary>Null for files without a size: those are figures' skins.</summary>
    internal static SvgArt? Read(string text)
    {
        var root = XElement.Parse(text, LoadOptions.PreserveWhitespace);
        if ((string?)root.Attribute("viewBox") is not { } view) return null;
        var n = view.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(v => float.Parse(v, CultureInfo.InvariantCulture)).ToArray();
        return n.Length == 4 && n[2] > 0 && n[3] > 0 ? new(root, SKRect.Create(n[0], n[1], n[2], n[3])) : null;
    }

    /// <summary>The names of its parts; one nameless part if it is drawn as one.</summary>
    internal IReadOnlyList<string> Parts
    {
        get
        {
            var found = sParts.Where(part => mRoot.Elements().Any(e => (string?)e.Attribute("id") == part)).ToArray();
            return found.Length == 0 ? [""] : found;
        }
    }

    internal SKBitmap Draw(string part, float scale)
    {
        var text = part == "" ? mRoot.ToString(SaveOptions.DisableFormatting) : Only(part).ToString(SaveOptions.DisableFormatting);
        return Draw(text, Box, scale);
    }

    /// <summary>Draws the text of an SVG file; what leaves the box is cut off.</summary>
    internal static SKBitmap Draw(string text, SKRect box, float scale)
    {
        var info = new SKImageInfo((int)MathF.Ceiling(box.Width * scale - .001f),
            (int)MathF.Ceiling(box.Height * scale - .001f), SKColorType.Rgba8888, SKAlphaType.Premul);
        var bitmap = new SKBitmap(info);
        bitmap.Erase(SKColors.Transparent);
        using var svg = Load(text);
        if (svg.Picture is not { } picture) return bitmap;
        using var canvas = new SKCanvas(bitmap);
        // the library moves the upper left corner of the view to 0,0
        canvas.Scale(scale * box.Width / picture.CullRect.Width, scale * box.Height / picture.CullRect.Height);
        canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
        canvas.DrawPicture(picture);
        return bitmap;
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
