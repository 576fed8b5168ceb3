using System.Collections;
using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Opens every screen once and writes pictures of them, many on a sheet, to look through.</summary>
static class Gallery
{
    const int kColumns = 4, kRows = 4, kWidth = 480, kHeight = 270, kTitle = 24;
    const string kHome = "Home_Screen";
    const float kPatience = 60, kSettles = 1.5f, kGlimpse = 0.4f;

    internal static void Start(string folder)
    {
        Directory.CreateDirectory(folder);
        DriveMode.SkipTutorials();
        var guide = new Node("Gallery") { Lasts = true }.Add<Guide>();
        guide.Run(Show(folder));
    }

    static IEnumerator Show(string folder)
    {
        var pictures = new List<(string Name, SKImage Picture)>();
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
            pictures.Add((name, Small(Renderer.Shot())));
        }
        for (var sheet = 0; sheet * kColumns * kRows < pictures.Count; sheet++)
        {
            var file = Path.Combine(folder, $"screens-{sheet + 1}.png");
            WriteSheet(file, pictures.GetRange(sheet * kColumns * kRows, Math.Min(kColumns * kRows, pictures.Count - sheet * kColumns * kRows)));
            Console.WriteLine(file);
        }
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
        if (screens.GetScreen(ScreenId.HomeScreenId) is null) screens.QueuePush(ScreenId.HomeScreenId);
    }

    static SKImage Small(SKImage picture)
    {
        using (picture)
        using (var surface = SKSurface.Create(new SKImageInfo(kWidth, kHeight)))
        {
            surface.Canvas.DrawImage(picture, new SKRect(0, 0, kWidth, kHeight), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            return surface.Snapshot();
        }
    }

    static void WriteSheet(string file, List<(string Name, SKImage Picture)> pictures)
    {
        using var surface = SKSurface.Create(new SKImageInfo(kColumns * kWidth, (pictures.Count + kColumns - 1) / kColumns * (kHeight + kTitle)));
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var font = new SKFont(Font.Roboto(400, false).Typeface, 16);
        surface.Canvas.Clear(SKColors.Black);
        for (var i = 0; i < pictures.Count; i++)
        {
            var (x, y) = (i % kColumns * kWidth, i / kColumns * (kHeight + kTitle));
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
