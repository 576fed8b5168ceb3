using System.Text.Json;
using SkiaSharp;

namespace Engine;

/// <summary>Finds all images of the running game by their names.</summary>
static class Pictures
{
    // If several folders have an image of the same name, the folder that comes first in this list counts.
    static readonly string[] sOrder = ["icons", "pictures", "ui", "portraits", "maps", "minigames"];

    // Pixels that all pages may have together before unused ones are released.
    const long kMaxPixels = 2_000_000;

    // Pixels from which an image counts as large.
    const int kLargeArea = 512 * 512;

    // In a window of at most this height in pixels, images of maps are loaded at half resolution.
    const int kSmallWindow = 800;

    // Scales are rounded up to this step, so that resizing the window doesn't reload large images all the time.
    const float kScaleStep = 1 / 6f;

    static readonly Dictionary<string, Texture> sPages = [];
    static Dictionary<string, Sprite> sByName = [];
    static Dictionary<string, Sprite[]> sByFolder = [];
    static volatile float sFineness = 1, sFinenessOfMaps = 1;

    /// <summary>Placeholder for missing images. Not used at present.</summary>
    internal static Sprite Missing { get; } = new(MakeMissing());

    /// <summary>Finds the images of a content folder, and renders new ones.</summary>
    internal static void Read(string art)
    {
        var cache = PictureCache.OfThisMachine();
        var folders = new PictureBuilder(cache).Build(art);
        Task.Run(() => cache.ForgetUnused("*" + PictureCache.kPartExtension)).Forget();
        var slices = ReadSlices(Path.Combine(art, "ui", "slices.json"));
        foreach (var page in sPages.Values) page.Forget();
        sPages.Clear();
        sByName = new(StringComparer.OrdinalIgnoreCase);
        sByFolder = new(StringComparer.OrdinalIgnoreCase);
        var ordered = folders.OrderBy(f => Array.IndexOf(sOrder, f.Folder.Split('/')[0])).ThenBy(f => f.Folder, StringComparer.Ordinal);
        foreach (var (folder, entries) in ordered)
        {
            bool isOfMap = folder.StartsWith(PictureBuilder.kMaps, StringComparison.Ordinal);
            var sprites = entries.GroupBy(e => e.Name).Select(parts => MakeSprite(parts, slices, cache, isOfMap)).ToArray();
            foreach (var name in Suffixes(folder)) sByFolder.TryAdd(name, sprites);
            foreach (var sprite in sprites)
                foreach (var name in Suffixes($"{folder}/{sprite.Name}")) sByName.TryAdd(name, sprite);
        }
    }

    /// <summary>Finds an image by the end of its path (<c>mansion/bush</c>, <c>bush</c>), or as <c>file[image]</c>; null if there is none.</summary>
    internal static Sprite? Find(string name)
    {
        if (sByName.TryGetValue(name, out var sprite)) return sprite;
        int bracket = name.IndexOf('[');
        bool hasBrackets = bracket > 0 && name.EndsWith(']');
        return hasBrackets ? sByName.GetValueOrDefault(name[(bracket + 1)..^1]) : null;
    }

    internal static Sprite[] FindAll(string folder) => sByFolder.TryGetValue(folder, out var sprites) ? [.. sprites] : [];

    /// <summary>Returns an image as a texture of its own; null if there is none.</summary>
    internal static Texture? FindTexture(string name)
    {
        if (Find(name) is not { } sprite) return null;
        using var surface = SKSurface.Create(new SKImageInfo((int)MathF.Ceiling(sprite.Size.X),
            (int)MathF.Ceiling(sprite.Size.Y), SKColorType.Rgba8888, SKAlphaType.Premul));
        // The page holds the image without its transparent margins, which it gets back here.
        var box = sprite.Box;
        box.Offset(-sprite.Full.Left, -sprite.Full.Top);
        surface.Canvas.DrawImage(sprite.Texture.Image(context: null), sprite.Texture.PixelsOf(sprite.Area), box, new SKSamplingOptions(SKFilterMode.Linear));
        return new(surface.Snapshot());
    }

    /// <summary>Adapts the scale of the pages to the window. If the window has grown, pages that are too coarse are loaded again.</summary>
    internal static void FitWindow()
    {
        float needed = Math.Max(Screen.Pixels.X / 1920, Screen.Pixels.Y / 1080);
        // Without the small tolerance, a rounding error could add a step.
        float steps = MathF.Ceiling(needed / kScaleStep - .01f);
        float fineness = Math.Clamp(steps * kScaleStep, .5f, 1);
        float ofMaps = Screen.Pixels.Y <= kSmallWindow ? .5f : 1;
        bool hasGrown = fineness > sFineness || ofMaps > sFinenessOfMaps;
        sFineness = fineness;
        sFinenessOfMaps = ofMaps;
        if (!hasGrown) return;
        foreach (var page in sPages.Values)
            if (page.IsTooCoarse) page.Forget();
        // The window keeps its last frame until the finer images are loaded.
        Renderer.HoldUntilWhole();
    }

    internal static void Sweep()
    {
        long pixels = 0;
        foreach (var page in sPages.Values) pixels += page.LoadedPixels;
        foreach (var page in sPages.Values)
        {
            if (pixels <= kMaxPixels) return;
            if (!ImageCleanup.IsStale(page.LastUsed) || page.LoadedPixels == 0) continue;
            pixels -= page.LoadedPixels;
            page.Forget();
        }
    }

    static Sprite MakeSprite(IEnumerable<PictureEntry> parts, Dictionary<string, Edges> slices, PictureCache cache, bool isOfMap)
    {
        var sprites = parts.ToDictionary(p => p.Part,
            p => new Sprite(p.Name, PageOf(p, cache, isOfMap), p.Area, p.Box, p.Full, slices.GetValueOrDefault(p.Name)));
        return Sprite.Of(sprites);
    }

    static Texture PageOf(PictureEntry entry, PictureCache cache, bool isOfMap)
    {
        var name = entry.Page;
        if (sPages.TryGetValue(name, out var page)) return page;
        bool isLarge = !entry.IsOnSharedPage && entry.Area.Width * entry.Area.Height >= kLargeArea;
        // Large images are backgrounds, which are shown at about their own size. Mipmaps of them would take more time than everything else.
        bool hasMipmaps = !isLarge;
        page = new(fineness => cache.ReadPage(name, fineness) ?? MissingPage(name), hasMipmaps, NeededFineness(isOfMap, isLarge));
        sPages.Add(name, page);
        return page;
    }

    /// <summary>Returns a function that tells in which scale the window needs a page.</summary>
    static Func<float> NeededFineness(bool isOfMap, bool isLarge)
    {
        if (isOfMap) return static () => sFinenessOfMaps;
        if (isLarge) return static () => sFineness;
        // Small images are always loaded at their full size.
        return static () => 1;
    }

    static Texture.Page MissingPage(string name)
    {
        Log.Once($"The drawn pictures {name} are gone; start the game again to draw them anew");
        return new(SKImage.Create(new(1, 1)), Width: 1, Height: 1);
    }

    /// <summary>All names by which a path can be found: for <c>maps/mansion/bush</c>, also <c>mansion/bush</c> and <c>bush</c>.</summary>
    static IEnumerable<string> Suffixes(string path)
    {
        yield return path;
        for (int slash = path.IndexOf('/'); slash >= 0; slash = path.IndexOf('/', slash + 1)) yield return path[(slash + 1)..];
    }

    static Dictionary<string, Edges> ReadSlices(string file)
    {
        var result = new Dictionary<string, Edges>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file))!)
            result[name] = Edges.Parse(text) ?? throw new FormatException($"{file}: the edges of {name} must be four numbers");
        return result;
    }

    static Texture MakeMissing()
    {
        const int size = 64;
        var texture = new Texture(size, size);
        var pixels = texture.Pixels;
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++)
            {
                bool isFrame = x < 4 || y < 4 || x >= size - 4 || y >= size - 4;
                bool isDiagonal = Math.Abs(x - y) < 4;
                pixels[y * size + x] = isFrame || isDiagonal ? 0xFF417FFF : 0x21184AFF;
            }
        texture.Changed(0, 0, size, size);
        return texture;
    }
}
