using Engine;

namespace Quorrels;

/// <summary>Registers the game with the desktop, so that its links open it. Only writes into the user's own folders.</summary>
static class LinkHandler
{
    const string kEntryFile = "quorrels.desktop", kMimeType = "x-scheme-handler/quorrels", kSection = "[Default Applications]", kPlainSymbols = "/.-_+";

    /// <summary>Registers the game as the program that opens its links. Does nothing on systems other than Linux, or if the start script is missing.</summary>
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
                MimeType={kMimeType};

                """;
            WriteIfChanged(Path.Combine(applications, kEntryFile), entry);
            var choices = Path.Combine(FolderOf("XDG_CONFIG_HOME", ".config"), "mimeapps.list");
            WriteIfChanged(choices, Choose(File.Exists(choices) ? File.ReadAllText(choices) : ""));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Write($"Links will not open the game: {error.Message}");
        }
    }

    /// <summary>
    /// Adds the game to the user's default applications, unless another program was already chosen for its links. Everything else stays unchanged.
    /// </summary>
    internal static string Choose(string choices)
    {
        var lines = choices.Split('\n').ToList();
        var section = lines.FindIndex(line => line.Trim() == kSection);
        // If the file was empty, the text begins with a line break, which is removed.
        if (section < 0) return $"{choices.TrimEnd('\n')}\n{kSection}\n{kMimeType}={kEntryFile}\n".TrimStart('\n');
        var entries = lines.Skip(section + 1).TakeWhile(line => !line.StartsWith('['));
        var isChosen = entries.Any(line => line.StartsWith(kMimeType + "=", StringComparison.Ordinal));
        if (!isChosen) lines.Insert(section + 1, $"{kMimeType}={kEntryFile}");
        return string.Join('\n', lines);
    }

    /// <summary>
    /// Quotes a path if it contains special characters, as the rules for desktop entries require. Other paths stay as they are, since simple window managers
    /// take the quotation marks for part of the path.
    /// </summary>
    internal static string Quote(string path)
    {
        if (path.All(letter => char.IsLetterOrDigit(letter) || kPlainSymbols.Contains(letter))) return path;
        return $"\"{string.Concat(path.Select(Escape))}\"";
    }

    // The desktop removes escapes twice: from the value in the file, and then from the quoted path.
    static string Escape(char letter) => letter switch
    {
        '\\' => @"\\\\",
        '"' or '`' or '$' => @"\\" + letter,
        '%' => "%%",
        _ => $"{letter}",
    };

    static string FolderOf(string variable, string usual) => Environment.GetEnvironmentVariable(variable) is { Length: > 0 } chosen
        ? chosen
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), usual);

    static void WriteIfChanged(string file, string text)
    {
        if (File.Exists(file) && File.ReadAllText(file) == text) return;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var next = file + ".new";
        File.WriteAllText(next, text);
        File.Move(next, file, overwrite: true);
    }
}
