using System.Collections;
using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>
/// Opens every screen and saves screenshots in three window sizes, with many on each sheet. Also saves a list of everything on the screens that
/// the player can't read, press or see.
/// </summary>
static class Gallery
{
    const int kColumns = 4, kRows = 4, kShotHeight = 270, kTitleHeight = 24;

    /// <summary>Font size of a screenshot's title, and position of the text in the strip above the screenshot.</summary>
    const int kTitleFontSize = 16, kTitleLeft = 6, kTitleBaseline = 17;
    const string kHomeScreen = "Home_Screen";

    /// <summary>Seconds that the home screen, an opening screen and a new window size may take.</summary>
    const float kHomeTimeout = 60, kOpeningTime = 1.5f, kResizeTime = 0.2f;
    /// <summary>Seconds after which a screen that soon closes by itself is captured.</summary>
    const float kEarlyCaptureTime = 0.4f;
    /// <summary>Seconds for which a fault must last to be reported.</summary>
    const float kFaultTime = 1;

    static readonly (string Name, int Width, int Height)[] sShapes = [("screens", 1920, 1080), ("screens-4x3", 1440, 1080), ("screens-21x9", 2520, 1080)];

    static PopUp? Home => UIManager.Instance.GetScreen(ScreenId.HomeScreenId);

    internal static void Start(string folder)
    {
        Directory.CreateDirectory(folder);
        DriveMode.SkipTutorials();
        var guide = new Node("Gallery") { Lasts = true }.Add<Guide>();
        guide.Run(Show(folder));
    }

    static IEnumerator Show(string folder)
    {
        var pictures = sShapes.Select(_ => new List<(string Name, SKImage Picture)>()).ToArray();
        var faults = new List<string>();
        // Most screens need the player's account, which is there once the home screen opens.
        var end = Clock.AppNow + kHomeTimeout;
        while (!FrontScreen.Is(kHomeScreen) && Clock.AppNow < end) yield return null;
        foreach (var name in ContentFiles.Names(within: "", "screens"))
        {
            foreach (var step in Open(name)) yield return step;
            for (var i = 0; i < sShapes.Length; i++)
            {
                // The window already has the first size.
                if (i > 0)
                {
                    GameWindow.Resize(sShapes[i].Width, sShapes[i].Height);
                    yield return Wait.AppSeconds(kResizeTime);
                }
                var findings = new List<Finding>();
                foreach (var frame in FrameLook.Look(kFaultTime, findings)) yield return frame;
                // In play, many of these screens lie over a match. Only here the home screen is behind them, so its faults do not count.
                if (name != kHomeScreen) findings.RemoveAll(finding => Home is { } home && Elements.IsAtOrBelow(finding.Node, home.Node));
                faults.AddRange(findings.Select(finding => $"{sShapes[i].Name} {name}: {finding}"));
                pictures[i].Add((name, Shrink(Renderer.Shot())));
            }
            GameWindow.Resize(sShapes[0].Width, sShapes[0].Height);
        }
        foreach (var (shape, shots) in sShapes.Zip(pictures)) WriteSheets(folder, shape.Name, shots);
        var list = Path.Combine(folder, "findings.txt");
        File.WriteAllLines(list, faults);
        Console.WriteLine($"{list}: {faults.Count}");
        App.Quit();
    }

    /// <summary>Replaces the last screen with the one of this name, and waits until it can be captured.</summary>
    static IEnumerable<object?> Open(string name)
    {
        Clear();
        yield return null;
        if (name != kHomeScreen) SampleScreen.Open(name, file: null);
        yield return Wait.AppSeconds(kOpeningTime);
        // A screen that has closed by itself is opened again and captured earlier.
        if (!SampleScreen.IsOnOwnCanvas && UIManager.Instance.GetScreen(new PopUp.Id(name)) is null)
        {
            SampleScreen.OpenAgain();
            yield return Wait.AppSeconds(kEarlyCaptureTime);
        }
    }

    /// <summary>Closes the last screen and everything it has opened, and returns to the home screen.</summary>
    static void Clear()
    {
        SampleScreen.Close();
        var screens = UIManager.Instance;
        int i = 0;
        // A closed screen leaves the list, so the next one takes its index.
        while (screens.GetScreen(i) is { } screen)
        {
            if (screen.id == ScreenId.HomeScreenId || screen.id == ScreenId.ScreenBgId) i++;
            else screens.CloseScreenById(screen.id.name);
        }
        if (Home is null) screens.QueuePush(ScreenId.HomeScreenId);
    }

    static SKImage Shrink(SKImage picture)
    {
        using (picture)
        using (var surface = SKSurface.Create(new SKImageInfo(picture.Width * kShotHeight / picture.Height, kShotHeight)))
        {
            surface.Canvas.DrawImage(picture, surface.Canvas.LocalClipBounds, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            return surface.Snapshot();
        }
    }

    static void WriteSheets(string folder, string shapeName, List<(string Name, SKImage Picture)> pictures)
    {
        foreach (var (sheet, shown) in pictures.Chunk(kColumns * kRows).Index())
        {
            var file = Path.Combine(folder, $"{shapeName}-{sheet + 1}.png");
            WriteSheet(file, shown);
            Console.WriteLine(file);
        }
    }

    static void WriteSheet(string file, (string Name, SKImage Picture)[] pictures)
    {
        int width = pictures[0].Picture.Width;
        int rows = (pictures.Length + kColumns - 1) / kColumns;
        using var surface = SKSurface.Create(new SKImageInfo(kColumns * width, rows * (kShotHeight + kTitleHeight)));
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var font = new SKFont(Font.Roboto(weight: 400, italic: false).Typeface, kTitleFontSize);
        surface.Canvas.Clear(SKColors.Black);
        for (var i = 0; i < pictures.Length; i++)
        {
            int x = i % kColumns * width;
            int y = i / kColumns * (kShotHeight + kTitleHeight);
            surface.Canvas.DrawImage(pictures[i].Picture, x, y + kTitleHeight, SKSamplingOptions.Default);
            surface.Canvas.DrawText(pictures[i].Name, x + kTitleLeft, y + kTitleBaseline, SKTextAlign.Left, font, ink);
            pictures[i].Picture.Dispose();
        }
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(file);
        png.SaveTo(stream);
    }

    sealed class Guide : Component;
}
