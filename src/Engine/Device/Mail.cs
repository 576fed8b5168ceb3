using System.Diagnostics;

namespace Engine;

/// <summary>The program in which the player writes letters.</summary>
public static class Mail
{
    const string kLetters = "x-scheme-handler/mailto=";

    /// <summary>Some program has told the desktop that it writes letters. Elsewhere than on Linux the system tells the player itself.</summary>
    public static bool Exists => !OperatingSystem.IsLinux() || Lists().Any(Knows);

    /// <summary>Opens a new letter; the file lies in it where the program takes one. False if there is no such program.</summary>
    public static bool Write(string subject, string text, string attached = "", string to = "")
    {
        if (!Exists || App.Options.Headless) return false;
        return (attached != "" && Attach(subject, text, attached))
            || Web.Open($"mailto:{to}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(text)}");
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
            return false;
        }
    }

    /// <summary>Where the desktop keeps what opens what: the player's own choices, then what is installed.</summary>
    static IEnumerable<string> Lists()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        yield return Path.Combine(Setting("XDG_CONFIG_HOME", Path.Combine(home, ".config")), "mimeapps.list");
        var folders = $"{Setting("XDG_DATA_HOME", Path.Combine(home, ".local", "share"))}:{Setting("XDG_DATA_DIRS", "/usr/local/share:/usr/share")}";
        foreach (var folder in folders.Split(':', StringSplitOptions.RemoveEmptyEntries)) yield return Path.Combine(folder, "applications", "mimeinfo.cache");
    }

    static bool Knows(string list)
    {
        try
        {
            return File.Exists(list) && File.ReadLines(list).Any(line => line.StartsWith(kLetters, StringComparison.Ordinal));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static string Setting(string variable, string usual) => Environment.GetEnvironmentVariable(variable) is { Length: > 0 } chosen ? chosen : usual;
}
