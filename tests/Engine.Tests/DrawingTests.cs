/*
 * Builds small scenes of plainly coloured images, in the world before a camera or in the
 * interface, and reads single pixels from a screenshot. PixelAt advances the game by a frame
 * before it takes the picture, so a test can change something and check it in the next line. The
 * tests of textures count frames instead, because textures are released after a number of drawn
 * frames. Each test has its own game, which Dispose ends.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Checks in screenshots what is in front, faded or masked, and tests when textures are loaded and released.</summary>
public sealed class DrawingTests : IDisposable
{
    /// <summary>
    /// These compare equal to SKColors.Red and SKColors.Blue, but SKColors.Green is a darker green
    /// (0, 128, 0), so sGreen must be checked by its channel.
    /// </summary>
    static readonly Color sRed = new(1, 0, 0), sGreen = new(0, 1, 0), sBlue = new(0, 0, 1);

    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// The first three cases also give the rear image an advantage of the next lower rank. Together
    /// they prove the ranking: layer before order, order before z, z before y, and y before the
    /// order of the tree.
    /// </summary>
    public static TheoryData<string, Action<Image, Image>> Orders => new()
    {
        { "sort layer", (front, behind) =>
        {
            front.SortLayer = "Above";
            behind.SortOrder = 9;
        } },
        { "sort order", (front, behind) =>
        {
            front.SortOrder = 1;
            behind.Node.Z = -5;
        } },
        { "nearer z", (front, behind) =>
        {
            front.Node.Z = -1;
            behind.Node.Position = new(0, -.1f);
        } },
        { "lower y", (front, _) => front.Node.Position = new(0, -.1f) },
    };

    /// <summary>
    /// The cases contain delegates, which the test runner can't serialize, so they are enumerated
    /// only when the test runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(Orders), DisableDiscoveryEnumeration = true)]
    public void An_image_in_the_world_is_in_front_of_another_because_of_its(string reason, Action<Image, Image> place)
    {
        new Node("Camera").Add<Camera>().Size = 1;
        // The front image is created first. By the order of the tree alone, it would be behind.
        var front = InWorld(sRed);
        var behind = InWorld(sBlue);
        // The images are one unit large, so even one that is moved by 0.1 still covers the middle
        // of the screen, where the pixel is read.
        place(front, behind);
        Assert.True(PixelAt(960, 540) == SKColors.Red, reason);
    }

    [Fact]
    public void An_image_shows_only_inside_its_masks_and_later_images_keep_their_own_opacity()
    {
        var mask = InInterface("top-left 0 0 200 200", Color.White);
        mask.Sprite = Content.Get<Sprite>("star");
        mask.Node.Add<Mask>();
        // At 300 pixels, the red image is larger than its mask of 200. The pixel at (4, 4) would
        // be red without the mask: it is inside the mask's rectangle, but outside the star.
        InInterface("center 300 300", sRed, mask.Node);
        InInterface("top-left 400 0 200 200", sGreen).Node.Add<FadeGroup>().Alpha = .5f;
        Assert.Equal(SKColors.Red, PixelAt(100, 100));
        Assert.Equal(SKColors.Black, PixelAt(4, 4));
        // Half of 255 is 127.5, and the range leaves room for rounding. If the mask or its content
        // affected later images, this value would differ.
        Assert.InRange(PixelAt(500, 100).Green, 126, 129);
    }

    [Fact]
    public void Canvases_lie_over_each_other_by_their_order_even_when_it_changes()
    {
        var first = InInterface("stretch", sRed).Node.Add<Canvas>();
        InInterface("stretch", sBlue).Node.Add<Canvas>().Order = 5;
        Assert.Equal(SKColors.Blue, PixelAt(9, 9));
        // 6 is just above the 5 of the blue canvas, so the red one moves to the front without
        // being created anew.
        first.Order = 6;
        Assert.Equal(SKColors.Red, PixelAt(9, 9));
    }

    [Fact]
    public void Enabling_or_disabling_an_image_or_its_fade_is_visible_at_once()
    {
        InInterface("stretch", sRed);
        var front = InInterface("stretch", sBlue);
        var fade = front.Node.Add<FadeGroup>();
        fade.Alpha = 0;
        // A disabled group doesn't fade, so blue is visible in spite of the alpha of 0. Enabling
        // the group at the end is enough to hide it.
        fade.Enabled = false;
        Assert.Equal(SKColors.Blue, PixelAt(9, 9));
        front.Enabled = false;
        Assert.Equal(SKColors.Red, PixelAt(9, 9));
        front.Enabled = true;
        Assert.Equal(SKColors.Blue, PixelAt(9, 9));
        fade.Enabled = true;
        Assert.Equal(SKColors.Red, PixelAt(9, 9));
    }

    [Fact]
    public void A_fade_group_in_the_world_fades_everything_below_it()
    {
        new Node("Camera").Add<Camera>();
        var image = InWorld(sRed);
        var person = new Node("Somebody");
        // The image is two levels below the fade group, with a node between them that has none, so
        // the fade must be passed down through the tree.
        image.Node.SetParent(new Node("Hand", person));
        var fade = person.Add<FadeGroup>();
        byte RedAt(float alpha)
        {
            fade.Alpha = alpha;
            return PixelAt(960, 540).Red;
        }
        Assert.Equal(255, RedAt(1));
        Assert.InRange(RedAt(0.5f), 126, 129);
        Assert.Equal(0, RedAt(0));
    }

    [Fact]
    public void Particles_that_were_not_drawn_for_long_are_visible_again()
    {
        new Node("Camera").Add<Camera>();
        var sparks = new Node("Sparks").Add<Particles>();
        sparks.Sprite = Blank.Sprite;
        sparks.Color = sRed;
        sparks.Rate = 60;
        // Without speed, the particles stay in the middle of the screen, where the pixel is read.
        sparks.Speed = Vector2.Zero;
        sparks.Size = new(100);
        Assert.Equal(SKColors.Red, PixelAt(960, 540));
        // Only the last frame of these ten seconds is drawn, so the particles keep running undrawn
        // for nearly all of the time.
        App.Advance(10);
        Assert.Equal(SKColors.Red, PixelAt(960, 540));
    }

    /// <summary>
    /// Before its first key, a curve keeps that key's value: "1 3; 2 5" gives 3 at 0. Halfway
    /// between 0 and 1, "Linear" gives 0.5. Results are compared to three decimal places.
    /// </summary>
    [Theory]
    [InlineData("0 0; 0.5 2; 1 1", 0.5f, 2)]
    [InlineData("0 0; 1 1", 0.25f, 0.25f)]
    [InlineData("1 3; 2 5", 0, 3)]
    [InlineData("Linear", 0.5f, 0.5f)]
    public void A_curve_runs_through_its_keys(string written, float at, float expected) => Assert.Equal(expected, Curve.Parse(written)!.At(at), 3);

    [Fact]
    public void Images_are_loaded_only_for_screenshots_if_there_is_no_window_and_then_released()
    {
        var image = TestGame.Place("Image", "stretch").Add<Image>();
        image.Sprite = Content.Get<Sprite>("home_stage");
        App.Advance(1);
        // Advancing the game without a window loads nothing. Only the screenshot below needs the
        // pixels.
        Assert.Equal(0, image.Sprite!.Texture.LoadedPixels);
        using (Renderer.Shot()) { }
        Assert.NotEqual(0, image.Sprite.Texture.LoadedPixels);
        DrawFrames(700); // unused images are kept for up to 600
        Assert.Equal(0, image.Sprite.Texture.LoadedPixels);
    }

    [Fact]
    public void A_texture_that_a_camera_drew_on_is_released_after_the_camera_is_gone()
    {
        var texture = DrawOnTexture();
        DrawFrames(60); // such textures are released every 30 frames
        GC.Collect();
        // The weak reference is empty only if nothing holds the texture any more, neither the
        // renderer nor the destroyed camera.
        Assert.False(texture.TryGetTarget(out _));
    }

    /// <summary>Lets a camera draw on a texture, and destroys the camera. In the test itself, a variable would keep the texture alive.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference<Texture> DrawOnTexture()
    {
        var camera = new Node("Camera").Add<Camera>();
        camera.Target = new Texture(8, 8);
        PixelAt(9, 9); // lets the camera draw
        // The target goes straight into the weak reference, and only that is returned, so the
        // caller never holds the texture itself.
        var texture = new WeakReference<Texture>(camera.Target);
        camera.Node.Destroy();
        return texture;
    }

    /// <summary>Draws this number of frames, so that unused images are released.</summary>
    static void DrawFrames(int count)
    {
        // Advance draws only the last of its frames.
        for (int frame = 0; frame < count; frame++) App.Advance(1 / 30f);
    }

    static Image InWorld(Color color)
    {
        var image = new Node("Image").Add<Image>();
        image.Sprite = Blank.Sprite;
        image.Color = color;
        image.DrawSize = Vector2.One;
        return image;
    }

    static Image InInterface(string rect, Color color, Node? parent = null)
    {
        // Without a sprite, the image fills its rectangle with its plain colour, so pixels can be
        // compared exactly.
        var image = TestGame.Place("Image", rect, parent).Add<Image>();
        image.Color = color;
        return image;
    }

    /// <summary>Updates the game, and returns the colour of a pixel. The image has 1920 × 1080 pixels.</summary>
    static SKColor PixelAt(int x, int y)
    {
        // Changes made since the last frame take effect here, before the picture is taken.
        App.Advance(1 / 30f);
        using var shot = Renderer.Shot();
        using var pixels = shot.PeekPixels();
        return pixels.GetPixelColor(x, y);
    }
}
