using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws the tree: the world through its cameras, then the interface by canvas order.</summary>
public static class Renderer
{
    /// <summary>Milliseconds per frame for uploading textures to the graphics card.</summary>
    const int kUploadTime = 5;

    /// <summary>Milliseconds per frame for uploading textures while the window keeps an earlier frame.</summary>
    const int kUploadTimeUnseen = 60;

    /// <summary>Longest time in milliseconds for which the window keeps a frame while the next one is incomplete.</summary>
    const int kMaxHoldTime = 2500;

    static readonly Stopwatch sUploading = new();
    static readonly Stopwatch sHeld = new();
    static readonly ConcurrentQueue<Texture> sToUpload = new();
    static Action? sWhenWhole;
    static readonly Painter sPainter = new();
    static readonly DrawList sList = new();
    static readonly WorldDrawing sWorld = new();
    static readonly InterfaceDrawing sInterface = new();
    static readonly Dictionary<Texture, SKSurface> sTargets = [];

    /// <summary>Context of the graphics card; null if the processor draws.</summary>
    internal static GRContext? Context { get; set; }

    /// <summary>True while a screenshot is taken, which waits until everything is loaded.</summary>
    internal static bool TakesShot { get; private set; }

    /// <summary>True while the window still shows an earlier frame. Nobody sees the new ones, so drawing them may take longer.</summary>
    internal static bool IsUnseen => sHeld.IsRunning;

    /// <summary>False once this frame has spent enough time on uploading textures. The rest is left to the next frames.</summary>
    internal static bool MayUpload => sUploading.ElapsedMilliseconds < (IsUnseen ? kUploadTimeUnseen : kUploadTime);

    /// <summary>Number of images so far that weren't ready when a frame needed them.</summary>
    internal static int Missed { get; set; }

    /// <summary>Measures the time that this frame spends on uploading textures.</summary>
    internal static Stopwatch Uploading => sUploading;

    /// <summary>Uploads a texture to the graphics card as soon as a frame has time left for it.</summary>
    internal static void UploadLater(Texture texture)
    {
        if (Context != null) sToUpload.Enqueue(texture);
    }

    /// <summary>Number of frames so far, by which the age of unused images is measured.</summary>
    internal static int Frame { get; private set; }

    internal static void DrawFrame()
    {
        if (GameWindow.Surface is not { } surface)
        {
            // Nothing is shown, but images that a screenshot has needed must still be released.
            Frame++;
            ImageCleanup.EndFrame();
            return;
        }
        int missedBefore = Missed;
        DrawOn(surface);
        bool isWhole = Missed == missedBefore;
        if (IsUnseen)
        {
            bool keepsEarlierFrame = !isWhole && sHeld.ElapsedMilliseconds < kMaxHoldTime;
            if (keepsEarlierFrame) return;
            sHeld.Reset();
            if (sWhenWhole != null)
            {
                // This frame isn't shown either, since the callbacks may still change the screen.
                var then = sWhenWhole;
                sWhenWhole = null;
                App.Post(() => Safely.Call(then));
                return;
            }
        }
        GameWindow.Present();
    }

    /// <summary>
    /// Keeps the current frame in the window until a new one has all its images, so that nobody sees a screen fill up. After 2.5 s, a new frame is shown in any
    /// case. Meanwhile the window stands still, even if a match goes on.
    /// </summary>
    /// <param name="then">Called before the first new frame is shown; at once if there is no window.</param>
    public static void HoldUntilWhole(Action? then = null)
    {
        if (!GameWindow.IsOpen)
        {
            then?.Invoke();
            return;
        }
        if (!sHeld.IsRunning) sHeld.Restart();
        sWhenWhole += then;
    }

    /// <summary>Called when a large screen closes or the map is hidden for long. Images that are no longer shown are then released early.</summary>
    public static void Leave() => ImageCleanup.Leave();

    /// <summary>Saves a screenshot as a PNG file.</summary>
    public static void SaveShot(string file)
    {
        using var shot = Shot();
        using var png = shot.Encode(SKEncodedImageFormat.Png, quality: 100);
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        using var stream = File.Create(file);
        png.SaveTo(stream);
    }

    /// <summary>
    /// Draws a frame without showing it. Without a window, this is needed before <see cref="Skeleton.Top"/> includes what a figure wears, such as a hat.
    /// </summary>
    public static void Draw()
    {
        using var unseen = Shot();
    }

    internal static SKImage Shot()
    {
        TakesShot = true;
        try { return Take(); }
        finally { TakesShot = false; }
    }

    static SKImage Take()
    {
        if (GameWindow.Surface is { } surface)
        {
            DrawOn(surface);
            var shown = surface.Snapshot();
            if (!shown.IsTextureBacked) return shown; // ToRasterImage would return the same object, which would then be disposed
            using (shown) return shown.ToRasterImage(ensurePixelData: true);
        }
        var size = Screen.Pixels;
        using var memory = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        DrawOn(memory);
        return memory.Snapshot();
    }

    /// <summary>Matrix from canvas units (y up) to pixels (y down), and the area of the window between the black bars.</summary>
    internal static (Matrix3x2 ToPixels, SKRect Seen) Place
    {
        get
        {
            var origin = Screen.PixelOrigin;
            float scale = Screen.PixelScale;
            var size = Screen.Size * Screen.PixelScale;
            return (new(scale, 0, 0, -scale, origin.X, origin.Y + size.Y), SKRect.Create(origin.X, origin.Y, size.X, size.Y));
        }
    }

    /// <summary>Releases everything that belongs to the window, which is closing.</summary>
    internal static void Clear()
    {
        foreach (var target in sTargets.Values) target.Dispose();
        sTargets.Clear();
        Prints.Clear();
        Outfits.Clear();
    }

    /// <summary>Releases the surfaces of textures that no enabled camera draws on any more. The textures keep their last image.</summary>
    internal static void SweepTargets()
    {
        foreach (var (target, surface) in sTargets)
        {
            if (Camera.All.Any(camera => camera.Target == target)) continue;
            // The garbage collector may free the texture later, on a thread that must not use the graphics card. So the image moves to main memory.
            if (Context != null) target.Show(target.Image(context: null));
            surface.Dispose();
            sTargets.Remove(target); // A dictionary allows this while it is enumerated.
        }
    }

    internal static void DrawOn(SKSurface surface)
    {
        Frame++;
        sUploading.Reset();
        Pictures.FitWindow();
        sPainter.Waits = TakesShot;
        LayoutPass.Finish();
        sList.Refresh();
        for (int i = 0; i < Camera.All.Count; i++)
            if (Camera.All[i].Target != null) DrawTarget(Camera.All[i]);

        var canvas = surface.Canvas;
        canvas.Clear(SKColors.Black);
        canvas.Save();
        var (toPixels, seen) = Place;
        canvas.ClipRect(seen);

        sPainter.Start(canvas, Context);
        // A backdrop hides everything behind it, including the world.
        var backdrop = InterfaceDrawing.FindBackdrop(sList.Interface);
        if (backdrop == null && Camera.Main is { } main) sWorld.Draw(sPainter, canvas, sList, main, main.ToOutput * toPixels, seen);
        sInterface.Draw(sPainter, canvas, sList, backdrop, toPixels, seen);
        sPainter.Flush();
        canvas.Restore();
        while (Context != null && MayUpload && sToUpload.TryDequeue(out var fresh)) fresh.Upload(Context);
        ImageCleanup.EndFrame();
    }

    static void DrawTarget(Camera camera)
    {
        var target = camera.Target!;
        if (!sTargets.TryGetValue(target, out var surface))
        {
            var info = new SKImageInfo(target.Width, target.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            surface = Context != null ? SKSurface.Create(Context, budgeted: true, info) : SKSurface.Create(info);
            sTargets[target] = surface;
        }
        surface.Canvas.Clear(SKColors.Transparent);
        sPainter.Start(surface.Canvas, Context);
        var flip = new Matrix3x2(1, 0, 0, -1, 0, target.Height);
        sWorld.Draw(sPainter, surface.Canvas, sList, camera, camera.ToOutput * flip, new(0, 0, target.Width, target.Height));
        sPainter.Flush();
        target.Show(surface.Snapshot());
    }
}
