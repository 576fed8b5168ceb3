using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws the tree: the world through its cameras, then the interface by canvas order.</summary>
public static class Renderer
{
    /// <summary>Milliseconds of a frame for pictures that go to the graphics card.</summary>
    const int kUploading = 5;

    /// <summary>The same while nobody sees the frames.</summary>
    const int kUploadingUnseen = 60;

    /// <summary>So long the last picture stays at most while the next one fills up.</summary>
    const int kPatience = 2500;

    static readonly Stopwatch sUploading = new();
    static readonly Stopwatch sHeld = new();
    static readonly ConcurrentQueue<Texture> sFresh = new();
    static Action? sThen;
    static readonly Painter sPainter = new();
    static readonly DrawList sList = new();
    static readonly WorldDrawing sWorld = new();
    static readonly InterfaceDrawing sInterface = new();
    static readonly Dictionary<Texture, SKSurface> sTargets = [];

    /// <summary>The graphics card's, if it draws.</summary>
    internal static GRContext? Context { get; set; }

    /// <summary>A picture is taken: it waits for all that is still being drawn.</summary>
    internal static bool TakesShot { get; private set; }

    /// <summary>The window still shows the picture before: what is drawn now may take its time.</summary>
    internal static bool IsUnseen => sHeld.IsRunning;

    /// <summary>Leaves new pictures to the next frame once this one has taken some time for them.</summary>
    internal static bool MayUpload => sUploading.ElapsedMilliseconds < (IsUnseen ? kUploadingUnseen : kUploading);

    /// <summary>Counts the pictures that were left out because they were still being read.</summary>
    internal static int Missed { get; set; }

    /// <summary>Runs while pictures go to the graphics card.</summary>
    internal static Stopwatch Uploading => sUploading;

    /// <summary>Was read ahead and goes to the graphics card when there is time, before somebody must wait for it.</summary>
    internal static void UploadLater(Texture texture)
    {
        if (Context != null) sFresh.Enqueue(texture);
    }

    /// <summary>Counts what was drawn; kept drawings that nobody used for a while end by it.</summary>
    internal static int Frame { get; private set; }

    internal static void DrawFrame()
    {
        if (GameWindow.Surface is not { } surface)
        {
            // nobody looks, but what a picture of the screen has needed must go again
            Frame++;
            Keeping.EndFrame();
            return;
        }
        int missed = Missed;
        DrawOn(surface);
        if (sHeld.IsRunning && !MayShow(missed == Missed)) return;
        GameWindow.Present();
    }

    /// <summary>
    /// The window keeps the picture that it shows until a frame has all its pictures: nobody sees a screen fill up.
    /// Not for what opens in the middle of a game, which would stand still.
    /// </summary>
    /// <param name="then">Called before the first frame that is seen; at once where there is no window.</param>
    public static void HoldUntilWhole(Action? then = null)
    {
        if (!GameWindow.IsOpen)
        {
            then?.Invoke();
            return;
        }
        if (!sHeld.IsRunning) sHeld.Restart();
        sThen += then;
    }

    /// <summary>A great picture goes and will not soon come again: what only it has shown gives its memory back.</summary>
    public static void Leave() => Keeping.Leave();

    static bool MayShow(bool isWhole)
    {
        if (!isWhole && sHeld.ElapsedMilliseconds < kPatience) return false;
        sHeld.Reset();
        var then = sThen;
        sThen = null;
        if (then == null) return true;
        // what they change is seen from the next frame on
        App.Post(() => Safely.Call(then));
        return false;
    }

    /// <summary>Writes the picture as the player sees it.</summary>
    public static void SaveShot(string file)
    {
        using var shot = Shot();
        using var png = shot.Encode(SKEncodedImageFormat.Png, 100);
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        using var stream = File.Create(file);
        png.SaveTo(stream);
    }

    /// <summary>For a game without a window: a figure knows how high it reaches only when it was drawn.</summary>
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
            if (!shown.IsTextureBacked) return shown; // asked for a copy, it would give itself
            using (shown) return shown.ToRasterImage(true);
        }
        var size = Screen.Pixels;
        using var memory = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        DrawOn(memory);
        return memory.Snapshot();
    }

    /// <summary>From canvas units, y up, to pixels, y down; and those that show the picture.</summary>
    internal static (Matrix3x2 ToPixels, SKRect Seen) Place
    {
        get
        {
            var (origin, scale, size) = (Screen.PixelOrigin, Screen.PixelScale, Screen.Size * Screen.PixelScale);
            return (new(scale, 0, 0, -scale, origin.X, origin.Y + size.Y), SKRect.Create(origin.X, origin.Y, size.X, size.Y));
        }
    }

    /// <summary>Forgets what belonged to a window that closes.</summary>
    internal static void Clear()
    {
        foreach (var target in sTargets.Values) target.Dispose();
        sTargets.Clear();
        Prints.Clear();
        Outfits.Clear();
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
        var backdrop = InterfaceDrawing.FindBackdrop(sList.Interface);
        if (backdrop == null && Camera.Main is { } main) sWorld.Draw(sPainter, canvas, sList, main, main.Seeing * toPixels, seen);
        sInterface.Draw(sPainter, canvas, sList, backdrop, toPixels, seen);
        sPainter.Flush();
        canvas.Restore();
        while (Context != null && MayUpload && sFresh.TryDequeue(out var fresh)) fresh.Upload(Context);
        Keeping.EndFrame();
    }

    static void DrawTarget(Camera camera)
    {
        var target = camera.Target!;
        if (!sTargets.TryGetValue(target, out var surface))
        {
            var info = new SKImageInfo(target.Width, target.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            surface = sTargets[target] = Context != null ? SKSurface.Create(Context, true, info) : SKSurface.Create(info);
        }
        surface.Canvas.Clear(SKColors.Transparent);
        sPainter.Start(surface.Canvas, Context);
        var flip = new Matrix3x2(1, 0, 0, -1, 0, target.Height);
        sWorld.Draw(sPainter, surface.Canvas, sList, camera, camera.Seeing * flip, new(0, 0, target.Width, target.Height));
        sPainter.Flush();
        target.Show(surface.Snapshot());
    }
}
