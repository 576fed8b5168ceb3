using Engine;

namespace Quorrels;

/// <summary>Tells the desktop that links of the game open it. Everything is written into the player's own folders.</summary>
static class LinkHandler
{
    const string kFile = "quorrels.desktop", kType = "x-scheme-handler/quorrels", kSection = "[Default Applications]", kBare = "/.-_+";

    /// <summary>Does nothing where links can't be registered this way; the game works without.</summary>
    internal static void Register(string content)
    {
        var play = Path.Combine(Path.GetDirectoryName(content)!, "play");
        if (!OperatingSystem.IsLinux() || !File.Exists(play)) return;
        try
        {
            var applications = Path.Combine(FolderOf("XDG_DATA_HOME", ".local/share"), "applications");
            var entry = $"""
                [Desktop Entry]
                Type=Application
                Name=Quorrels
                Exec={Quote(play)} %u
                Icon={Path.Combine(content, "art", "pictures", "app_icon.svg")}
                Categories=Game;
                MimeType={kType};

                """;
            WriteIfNew(Path.Combine(applications, kFile), entry);
            var choices = Path.Combine(FolderOf("XDG_CONFIG_HOME", ".config"), "mimeapps.list");
            WriteIfNew(choices, Choose(File.Exists(choices) ? File.ReadAllText(choices) : ""));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Write($"Links will not open the game: {error.Message}");
        }
    }

    /// <summary>Whatever else the player has chosen stays, also another program for these links.</summary>
    internal static string Choose(string choices)
    {
        var lines = choices.Split('\n').ToList();
        var section = lines.FindIndex(line => line.Trim() == kSection);
        if (section < 0) return $"{choices.TrimEnd('\n')}\n{kSection}\n{kType}={kFile}\n".TrimStart('\n');
        var isChosen = lines.Skip(section + 1).TakeWhile(line => !line.StartsWith('[')).Any(line => line.StartsWith(kType + "=", StringComparison.Ordinal));
        if (!isChosen) lines.Insert(section + 1, $"{kType}={kFile}");
        return string.Join('\n', lines);
    }

    /// <summary>As the desktop's own rules want a path with odd letters. Only then: plain window managers take quotation marks for part of it.</summary>
    internal static string Quote(string path)
    {
        if (path.All(letter => char.IsLetterOrDigit(letter) || kBare.Contains(letter))) return path;
        var letters = path.Select(letter => letter switch { '\\' => @"\\\\", '"' or '`' or '$' => @"\\" + letter, '%' => "%%", _ => $"{letter}" });
        return $"\"{string.Concat(letters)}\"";
    }

    static string FolderOf(string variable, string usual) => Environment.GetEnvironmentVariable(variable) is { Length: > 0 } chosen
        ? chosen
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), usual);

    static void WriteIfNew(string file, string text)
    {
        if (File.Exists(file) && File.ReadAllText(file) == text) return;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var next = file + ".new";
        File.WriteAllText(next, text);
        File.Move(next, file, overwrite: true);
    }
}
