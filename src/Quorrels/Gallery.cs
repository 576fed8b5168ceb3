using System.Collections;
using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>
/// Opens every screen once and writes pictures of them in windows of three shapes, many on a sheet, to look through. A list tells what
/// can't be read, pressed or seen there.
/// </summary>
static class Gallery
{
    const int kColumns = 4, kRows = 4, kHeight = 270, kTitle = 24;
    const string kHome = "Home_Screen";
    const float kPatience = 60, kSettles = 1.5f, kGlimpse = 0.4f, kReshapes = 0.2f, kMoment = 1;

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
        // most screens ask who is playing
        for (var end = Clock.AppNow + kPatience; !FrontScreen.Is(kHome) && Clock.AppNow < end;) yield return null;
        foreach (var name in ContentFiles.Names("", "screens"))
        {
            Clear();
            yield return null;
            if (name != kHome) SampleScreen.Open(name, null);
            yield return Wait.AppSeconds(kSettles);
            // what is over by now is caught on its way
            if (!SampleScreen.IsOpen && UIManager.Instance.GetScreen(new PopUp.Id(name)) is null)
            {
                SampleScreen.OpenAgain();
                yield return Wait.AppSeconds(kGlimpse);
            }
            for (var i = 0; i < sShapes.Length; i++)
            {
                if (i > 0)
                {
                    GameWindow.Resize(sShapes[i].Width, sShapes[i].Height);
                    yield return Wait.AppSeconds(kReshapes);
                }
                var findings = new List<Finding>();
                yield return FrameLook.Look(kMoment, findings).GetEnumerator();
                // home lies here behind what in play stands over a match
                if (name != kHome) findings.RemoveAll(finding => Home is { } home && Elements.IsAtOrBelow(finding.Node, home.Node));
                faults.AddRange(findings.Select(finding => $"{sShapes[i].Name} {name}: {finding}"));
                pictures[i].Add((name, Small(Renderer.Shot())));
            }
            GameWindow.Resize(sShapes[0].Width, sShapes[0].Height);
        }
        foreach (var (shape, shots) in sShapes.Zip(pictures))
        {
            foreach (var (sheet, shown) in shots.Chunk(kColumns * kRows).Index())
            {
                var file = Path.Combine(folder, $"{shape.Name}-{sheet + 1}.png");
                WriteSheet(file, shown);
                Console.WriteLine(file);
            }
        }
        var list = Path.Combine(folder, "findings.txt");
        File.WriteAllLines(list, faults);
        Console.WriteLine($"{list}: {faults.Count}");
        App.Quit();
    }

    /// <summary>Takes away the last screen and whatever it has opened.</summary>
    static void Clear()
    {
        SampleScreen.Close();
        var screens = UIManager.Instance;
        for (var i = 0; screens.GetScreen(i) is { } screen;)
        {
            if (screen.id == ScreenId.HomeScreenId || screen.id == ScreenId.ScreenBgId) i++;
            else screens.CloseScreenById(screen.id.name);
        }
        if (Home is null) screens.QueuePush(ScreenId.HomeScreenId);
    }

    static SKImage Small(SKImage picture)
    {
        using (picture)
        using (var surface = SKSurface.Create(new SKImageInfo(picture.Width * kHeight / picture.Height, kHeight)))
        {
            surface.Canvas.DrawImage(picture, surface.Canvas.LocalClipBounds, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            return surface.Snapshot();
        }
    }

    static void WriteSheet(string file, (string Name, SKImage Picture)[] pictures)
    {
        int width = pictures[0].Picture.Width;
        using var surface = SKSurface.Create(new SKImageInfo(kColumns * width, (pictures.Length + kColumns - 1) / kColumns * (kHeight + kTitle)));
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var font = new SKFont(Font.Roboto(400, false).Typeface, 16);
        surface.Canvas.Clear(SKColors.Black);
        for (var i = 0; i < pictures.Length; i++)
        {
            var (x, y) = (i % kColumns * width, i / kColumns * (kHeight + kTitle));
            surface.Canvas.DrawImage(pictures[i].Picture, x, y + kTitle, SKSamplingOptions.Default);
            surface.Canvas.DrawText(pictures[i].Name, x + 6, y + 17, SKTextAlign.Left, font, ink);
            pictures[i].Picture.Dispose();
        }
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(file);
        png.SaveTo(stream);
    }

    sealed class Guide : Component;
}
