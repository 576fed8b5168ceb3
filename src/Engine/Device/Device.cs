using System.Globalization;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>What the game knows of the machine it runs on.</summary>
public static class Device
{
    /// <summary>Of an id: 32 digits.</summary>
    const string kForm = "N";

    static string sClipboard = "";

    /// <summary>Made once for a data folder: another folder is another player.</summary>
    public static string Id { get; private set; } = "";
    public static string Model { get; } = Environment.MachineName;
    public static string System { get; } = RuntimeInformation.OSDescription;
    public static string Language => CultureInfo.CurrentUICulture is { LCID: not 127 } culture ? culture.TwoLetterISOLanguageName : "en";

    /// <summary>Two letters; empty if the system does not tell.</summary>
    public static string Country => CultureInfo.CurrentUICulture is { Name: var name } && name.Contains('-') ? new RegionInfo(name).TwoLetterISORegionName : "";
    public static string Version { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The version as one growing number.</summary>
    public static int Build { get; } = typeof(App).Assembly.GetName().Version! is var version ? version.Major * 10000 + version.Minor * 100 + version.Build : 0;

    /// <summary>In megabytes.</summary>
    public static int Memory { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>In megabytes; 0 if the system does not tell.</summary>
    public static int GraphicsMemory { get; } = ReadGraphicsMemory();

    /// <summary>What the client last found: does the server answer?</summary>
    public static Network Network { get; set; } = Network.Local;

    public static string Clipboard
    {
        get => HasWindow ? SDL3.SDL_GetClipboardText() ?? "" : sClipboard;
        set
        {
            sClipboard = value;
            if (HasWindow) SDL3.SDL_SetClipboardText(value);
        }
    }

    /// <summary>Asks above everything else and gives the text of the button.</summary>
    public static Task<string> Ask(string title, string text, params string[] buttons) => Question.Ask(title, text, buttons);

    /// <summary>The id of whoever plays with that data folder; empty when there is none, or not all of it.</summary>
    public static string IdIn(string data)
    {
        var file = FileIn(data);
        var id = File.Exists(file) ? File.ReadAllText(file).Trim() : "";
        return Guid.TryParseExact(id, kForm, out _) ? id : "";
    }

    internal static void Open(string data)
    {
        Network = Network.Local;
        Id = IdIn(data);
        // Whoever reads it can sign in as this player, and older games left it open to all.
        if (Id != "" && !Files.IsOpenToOthers(FileIn(data))) return;
        if (Id == "") Id = Guid.NewGuid().ToString(kForm);
        Files.TryWrite(FileIn(data), Id, lasts: true);
    }

    static string FileIn(string data) => Path.Combine(data, "device");

    static bool HasWindow => !App.Options.Headless && SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0;

    static int ReadGraphicsMemory()
    {
        if (!Directory.Exists("/sys/class/drm")) return 0;
        foreach (var card in Directory.GetDirectories("/sys/class/drm"))
        {
            var file = Path.Combine(card, "device/mem_info_vram_total");
            if (File.Exists(file) && long.TryParse(File.ReadAllText(file), out var bytes)) return (int)(bytes >> 20);
        }
        return 0;
    }
}
