using System.Globalization;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>Information about the computer that the game runs on.</summary>
public static class Device
{
    /// <summary>Format of an id: 32 hexadecimal digits.</summary>
    const string kIdFormat = "N";

    static string sClipboard = "";

    /// <summary>Random id, created once for each data folder: another folder is another player.</summary>
    public static string Id { get; private set; } = "";

    /// <summary>Name of the computer.</summary>
    public static string Model { get; } = Environment.MachineName;

    public static string System { get; } = RuntimeInformation.OSDescription;

    /// <summary>Two-letter code of the language; English if the system names none.</summary>
    public static string Language => HasLanguage ? CultureInfo.CurrentUICulture.TwoLetterISOLanguageName : "en";

    /// <summary>Two-letter code of the country; empty if the system names only a language (<c>zh_Hans</c>) or none.</summary>
    public static string Country
    {
        get
        {
            var culture = CultureInfo.CurrentUICulture;
            bool hasCountry = HasLanguage && !culture.IsNeutralCulture;
            return hasCountry ? new RegionInfo(culture.Name).TwoLetterISORegionName : "";
        }
    }

    public static string Version { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The version as a single number, which is greater for newer versions.</summary>
    public static int Build { get; } = BuildOf(typeof(App).Assembly.GetName().Version!);

    /// <summary>Main memory in megabytes.</summary>
    public static int Memory { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Memory of the graphics card in megabytes; 0 if the system doesn't say.</summary>
    public static int GraphicsMemory { get; } = ReadGraphicsMemory();

    /// <summary>How the server can be reached. While this is <see cref="Network.None"/>, web requests fail at once.</summary>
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

    /// <summary>Shows a question above everything else and returns the text of the tapped button.</summary>
    public static Task<string> Ask(string title, string text, params string[] buttons) => Question.Ask(title, text, buttons);

    /// <summary>Reads the id from a data folder; empty if there is none or it is incomplete.</summary>
    public static string IdIn(string data) => ReadId(data, File.ReadAllText);

    internal static void Open(string data)
    {
        Network = Network.Local;
        // Files.Read waits while another program locks the file. IdIn doesn't, since a server calls it at each sign-in.
        Id = ReadId(data, Files.Read);
        bool isNew = Id == "";
        if (isNew) Id = Guid.NewGuid().ToString(kIdFormat);
        // Anybody who reads the id can sign in as this player. Older versions let all users read the file. Such a file is written again.
        if (isNew || Files.IsOpenToOthers(FileIn(data))) Files.TryWrite(FileIn(data), Id, lasts: true);
    }

    /// <param name="read">Returns the text of a file.</param>
    static string ReadId(string data, Func<string, string> read)
    {
        var file = FileIn(data);
        var id = File.Exists(file) ? read(file).Trim() : "";
        return Guid.TryParseExact(id, kIdFormat, out _) ? id : "";
    }

    static int BuildOf(Version version) => version.Major * 10000 + version.Minor * 100 + version.Build;

    static string FileIn(string data) => Path.Combine(data, "device");

    /// <summary>False if the system names no language. The runtime then uses the invariant culture, which has no name.</summary>
    static bool HasLanguage => CultureInfo.CurrentUICulture.Name != "";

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
