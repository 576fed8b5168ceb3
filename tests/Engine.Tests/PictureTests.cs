/*
 * Follows images from an SVG file to the pixels on a canvas. Build runs a new PictureBuilder over
 * the art folder, while mCache lasts for the whole test, so a second build shows what is reused
 * and what is drawn again. Other tests give a Texture pages made in memory and check what it saves
 * or what a Painter draws from it. The last one counts frames until the images of a closed screen
 * may be released. Each test has a temporary folder of its own.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Tests how images are drawn from SVG files and cached, and how textures show them.</summary>
public sealed class PictureTests : IDisposable
{
    /// <summary>
    /// The origin is the middle of the lower edge: x runs from -10 to 10 and y from -20 to 0. The
    /// square covers y from -8 to 0, and so not the middle of the image, (0, -10).
    /// </summary>
    const string kSquare =
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="-10 -20 20 20"><rect x="-4" y="-8" width="8" height="8" fill="#FF0000"/></svg>""";

    readonly DirectoryInfo mFolder = Directory.CreateTempSubdirectory("quorrels-art");
    readonly PictureCache mCache;

    public PictureTests()
    {
        // Lies beside the art folder, so that the builder doesn't come across the cache.
        mCache = new(Path.Combine(mFolder.FullName, "cache"));
        Write("art/maps/kit/box.svg", kSquare);
        Write("art/pictures/box.svg", kSquare);
    }

    public void Dispose() => mFolder.Delete(recursive: true);

    [Fact]
    public void Map_images_are_placed_by_their_own_origin_and_pictures_by_their_centre()
    {
        var pictures = Build();
        Assert.Equal(new SKRect(-10, -20, 10, 0), pictures["maps/kit"][0].Full);
        Assert.Equal(new SKRect(-10, -10, 10, 10), pictures["pictures"][0].Full);
        using var page = mCache.ReadPage(pictures["maps/kit"][0].Page)!.Value.Image;
        using var pixels = page.PeekPixels();
        var area = pictures["maps/kit"][0].Area;
        // Area can't be the whole image here, whose middle is empty; it must be the part round the
        // square.
        Assert.Equal(SKColors.Red, pixels.GetPixelColor(area.MidX, area.MidY));
    }

    [Fact]
    public void Only_changed_or_missing_images_are_drawn_again()
    {
        Write("art/pictures/other.svg", kSquare);
        // A page's name is also its file name in the cache, and it goes with the content: "box" is
        // drawn again under its old name, "other", with its new colour, under a new one.
        var before = Build()["pictures"].ToDictionary(p => p.Name, p => p.Page);
        Write("art/pictures/other.svg", kSquare.Replace("FF0000", "00FF00"));
        File.Delete(Path.Combine(mFolder.FullName, "cache", before["box"]));
        var after = Build()["pictures"].ToDictionary(p => p.Name, p => p.Page);
        Assert.Equal(before["box"], after["box"]);
        Assert.NotEqual(before["other"], after["other"]);
        Assert.All(after.Values, page => Assert.True(mCache.Has(page)));
    }

    [Fact]
    public void Cached_images_that_a_power_cut_has_emptied_are_drawn_again()
    {
        Build();
        foreach (var file in Directory.GetFiles(Path.Combine(mFolder.FullName, "cache"))) File.WriteAllText(file, "");
        Assert.All(Build().Values.SelectMany(pictures => pictures), picture => Assert.NotNull(mCache.ReadPage(picture.Page)));
    }

    [Fact]
    public void Images_stay_in_memory_if_the_cache_cannot_be_written()
    {
        // A file in its place keeps the cache folder from being created. It must be written before
        // the first build, while there is no such folder.
        Write("cache", "a file where the folder should be");
        Assert.All(Build().Values.SelectMany(pictures => pictures), picture => Assert.NotNull(mCache.ReadPage(picture.Page)));
    }

    [Fact]
    public void A_broken_image_file_is_logged_and_does_not_affect_others()
    {
        var logged = new List<string>();
        Log.Written = logged.Add;
        Write("art/pictures/broken.svg", "<svg");
        Assert.Equal("box", Assert.Single(Build()["pictures"]).Name);
        Log.Written = null;
        Assert.Contains(logged, line => line.Contains("broken.svg"));
    }

    [Fact]
    public void An_image_that_a_small_window_shows_reduced_is_saved_in_full_size()
    {
        // At this fineness the page is read with 40 x 20 pixels, but the saved image must have the
        // full 80 x 40.
        var page = new Texture(PageOf, mipmaps: false, fineness: () => .5f);
        page.Prepare();
        using var saved = SKBitmap.Decode(page.ToPng(new(0, 0, 80, 40)));
        Assert.Equal((80, 40), (saved.Width, saved.Height));
    }

    [Fact]
    public void An_image_is_sharp_even_if_the_window_grows_while_it_loads()
    {
        float needed = .5f;
        var page = new Texture(Read, mipmaps: false, fineness: () => needed);
        page.Prepare();
        Assert.False(page.IsTooCoarse);

        // The first call is for 0.5 and returns a page of half size, but by then 1 is needed. The
        // texture is sharp only if Prepare notices this after reading and reads again.
        Texture.Page Read(float fineness)
        {
            // The window grows while the page is read at half its size.
            needed = 1;
            return PageOf(fineness);
        }
    }

    /// <summary>Only the filled parts of a texture are drawn. The result must look as if the whole texture was drawn.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    public void A_partly_empty_image_looks_the_same_if_only_its_filled_parts_are_drawn(float angle)
    {
        using var page = SKSurface.Create(new SKImageInfo(700, 700, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint { Color = SKColors.Red, Style = SKPaintStyle.Stroke, StrokeWidth = 9 };
        page.Canvas.DrawCircle(350, 350, 300, paint);
        page.Canvas.DrawLine(350, 350, 690, 20, paint);
        var texture = new Texture(page.Snapshot(), mipmaps: true);
        var all = SKRect.Create(700, 700);
        // Ring and line leave much of the page empty, so the parts must come to at most 70 % of
        // it. Otherwise the comparison below would hardly differ from drawing the whole.
        Assert.InRange(texture.FilledPartsOf(all)!.Sum(part => part.Width * part.Height), 1, 700 * 700 * 0.7f);

        var white = Color.White;
        using var parts = Draw(painter => painter.Quad(texture, all, all, white));
        // With a colour for each corner, the whole texture is drawn.
        using var whole = Draw(painter => painter.Quad(texture, all, all, white, white, white, white));
        // A difference of 2 in 255 is tolerated. Comparing alpha is enough, as everything drawn is
        // red.
        Assert.DoesNotContain(whole.Pixels.Zip(parts.Pixels), pixel => Math.Abs(pixel.First.Alpha - pixel.Second.Alpha) > 2);

        SKBitmap Draw(Action<Painter> draw)
        {
            var result = new SKBitmap(500, 500);
            using var canvas = new SKCanvas(result);
            using var painter = new Painter();
            painter.Start(canvas, context: null);
            painter.Place(Matrix3x2.CreateScale(0.6f) * Matrix3x2.CreateRotation(angle), size: default, inInterface: false);
            draw(painter);
            painter.Flush();
            return result;
        }
    }

    /// <summary>The empty margins of a sprite aren't stored. In their place, the texture contains other images, which are blue here.</summary>
    [Theory]
    [InlineData(FillFrom.Clock)]
    [InlineData(FillFrom.CounterClock)]
    public void An_image_that_is_filled_round_its_centre_shows_nothing_of_its_neighbours_in_the_texture(FillFrom from)
    {
        using var page = SKSurface.Create(new SKImageInfo(100, 100, SKColorType.Rgba8888, SKAlphaType.Premul));
        page.Canvas.Clear(SKColors.Blue);
        using var red = new SKPaint { Color = SKColors.Red };
        page.Canvas.DrawRect(SKRect.Create(40, 30, 30, 40), red);
        // The box is the same part measured from the centre of the full image: 40 - 50 = -10 and
        // 30 - 50 = -20. Its own middle is (5, 0), so a pie round (0, 0) has to be cut off at
        // unequal distances, or blue would show.
        var sprite = new Sprite("part", new Texture(page.Snapshot(), mipmaps: false), area: SKRect.Create(40, 30, 30, 40),
            box: SKRect.Create(-10, -20, 30, 40), full: SKRect.Create(-50, -50, 100, 100), border: default);
        using var seen = new SKBitmap(100, 100);
        using (var canvas = new SKCanvas(seen))
        using (var painter = new Painter())
        {
            painter.Start(canvas, context: null);
            painter.Place(Matrix3x2.CreateTranslation(50, 50), size: default, inInterface: false);
            var image = new Node("pie").Add<Image>();
            image.Sprite = sprite;
            image.Type = ImageType.Filled;
            image.FillFrom = from;
            // Leaves out a tenth of the turn, a wedge of 36 degrees.
            image.Fill = 0.9f;
            image.Paint(painter);
            painter.Flush();
        }
        Assert.DoesNotContain(seen.Pixels, pixel => pixel.Blue > 100);
        // The sprite has 1200 pixels, but a small part of it isn't filled.
        Assert.InRange(seen.Pixels.Count(pixel => pixel.Red > 100), 1000, 1199);
    }

    /// <summary>
    /// The pixels shrink with the fineness, while Width and Height keep the full size: 0.5 gives 40
    /// x 20 pixels for 80 x 40.
    /// </summary>
    static Texture.Page PageOf(float fineness) => new(SKImage.Create(new((int)(80 * fineness), (int)(40 * fineness))), Width: 80, Height: 40);

    /// <summary>
    /// The builder is new for each call, so only the files and the cache carry over from one build
    /// to the next.
    /// </summary>
    Dictionary<string, List<PictureEntry>> Build() =>
        new PictureBuilder(mCache).Build(Path.Combine(mFolder.FullName, "art")).ToDictionary(f => f.Folder, f => f.Pictures);

    void Write(string name, string text)
    {
        var file = Path.Combine(mFolder.FullName, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    [Fact]
    public void Images_of_a_closed_screen_are_released_soon_even_if_the_next_one_closes_at_once()
    {
        using var game = new TestGame();
        Draw(5);
        int lastShown = Renderer.Frame;
        // The images of this screen are released after 30 frames.
        ImageCleanup.Leave();
        Draw(25);
        // If this call started the wait anew, the images would last for 25 + 30 = 55 frames. They
        // must be stale after 25 + 10 = 35.
        ImageCleanup.Leave();
        Assert.False(ImageCleanup.IsStale(lastShown));
        Draw(10);
        Assert.True(ImageCleanup.IsStale(lastShown));

        static void Draw(int frames)
        {
            for (int i = 0; i < frames; i++) App.Advance(1 / 30f);
        }
    }
}
