using System.Diagnostics;

namespace Engine;

/// <summary>Writes emails in the player's mail program.</summary>
public static class Mail
{
    const string kMailHandler = "x-scheme-handler/mailto=";

    /// <summary>True if the desktop knows a mail program. Always true on Windows and macOS, which tell the player if there is none.</summary>
    public static bool Exists => !OperatingSystem.IsLinux() || HandlerFiles().Any(NamesMailProgram);

    /// <summary>Opens a new email, with the file attached if the desktop supports that. Returns false if no email can be opened.</summary>
    /// <param name="to">Address of the recipient. Not used if a file could be attached.</param>
    public static bool Write(string subject, string text, string attached = "", string to = "")
    {
        if (!Exists || App.Options.Headless) return false;
        if (attached != "" && Attach(subject, text, attached)) return true;
        return Web.Open($"mailto:{to}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(text)}");
    }

    static bool Attach(string subject, string text, string file)
    {
        try
        {
            using var started = Process.Start("xdg-email", ["--utf8", "--subject", subject, "--body", text, "--attach", file]);
            return true;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            // Only Linux desktops have this program, and not all of them.
            return false;
        }
    }

    /// <summary>Files that list which program opens which kind of link: first the player's own choices, then what is installed.</summary>
    static IEnumerable<string> HandlerFiles()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var settingsFolder = Setting("XDG_CONFIG_HOME", Path.Combine(home, ".config"));
        yield return Path.Combine(settingsFolder, "mimeapps.list");
        var ownDataFolder = Setting("XDG_DATA_HOME", Path.Combine(home, ".local", "share"));
        var sharedDataFolders = Setting("XDG_DATA_DIRS", "/usr/local/share:/usr/share");
        var folders = $"{ownDataFolder}:{sharedDataFolders}".Split(':', StringSplitOptions.RemoveEmptyEntries);
        foreach (var folder in folders) yield return Path.Combine(folder, "applications", "mimeinfo.cache");
    }

    static bool NamesMailProgram(string file)
    {
        try
        {
            return File.Exists(file) && File.ReadLines(file).Any(line => line.StartsWith(kMailHandler, StringComparison.Ordinal));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static string Setting(string variable, string fallback) => Environment.GetEnvironmentVariable(variable) is { Length: > 0 } chosen ? chosen : fallback;
}
