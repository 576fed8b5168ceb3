using System.Text.Json;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>Finds the game's texts by their terms, in the language that the player has chosen.</summary>
public static partial class Texts
{
    static readonly List<TextSource> sSources = [];
    static string[] sLanguages = [];
    static string sLanguage = "";

    public static string Language
    {
        get => sLanguage;
        set
        {
            if (sLanguage == value || !sLanguages.Contains(value)) return;
            sLanguage = value;
            Version++;
            Safely.Call(Changed);
        }
    }

    /// <summary>All languages, including disabled ones.</summary>
    public static string[] Languages => [.. sLanguages];
    public static TextSource[] Sources => [.. sSources];
    public static Action? Changed { get; set; }

    /// <summary>Rises whenever texts may have changed, so that labels need no event handler.</summary>
    internal static int Version { get; private set; }

    /// <summary>The text of a term; null if there is none. Players with keyboard and mouse get the text of <c>TERM@keys</c>, if it exists.</summary>
    public static string? Find(string term)
    {
        string? keyboardText = PlayedBy.Touch ? null : Find(term, forKeyboard: true);
        if (keyboardText == null) return Find(term, forKeyboard: false);
        return Key().Replace(keyboardText, static key => Keys.Printed(key.Groups[1].Value));
    }

    /// <summary>Matches a key in a text for players with a keyboard, such as <c>[W]</c>.</summary>
    [GeneratedRegex(@"\[([A-Z])\]")] private static partial Regex Key();

    /// <summary>Called when the player changes between touch and keyboard, or the labels of the keys have changed.</summary>
    internal static void KeyTextsChanged() => Version++;

    static string? Find(string term, bool forKeyboard)
    {
        foreach (var source in sSources)
            if (source.Find(term, sLanguage, forKeyboard) is { } text) return text;
        return null;
    }

    /// <summary>Replaces all texts by those in a folder, which has a subfolder for each language.</summary>
    internal static void Read(string folder)
    {
        sSources.Clear();
        var names = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(Path.Combine(folder, "languages.json")))!;
        sLanguages = [.. names.Values];
        foreach (var (code, language) in names)
            foreach (var file in Directory.EnumerateFiles(Path.Combine(folder, code), "*.json").Order(StringComparer.Ordinal))
            {
                var name = Path.GetFileNameWithoutExtension(file);
                if (!IsTable(file)) continue;
                var source = sSources.Find(s => s.Name == name);
                if (source == null)
                {
                    source = new(name);
                    sSources.Add(source);
                }
                source.Add(language, file);
            }
        if (!sLanguages.Contains(sLanguage)) sLanguage = sLanguages.FirstOrDefault("");
        Version++;
    }

    /// <summary>Whether a file holds a table of terms and texts. Others hold lists, such as the nicknames.</summary>
    internal static bool IsTable(string file)
    {
        using var reader = new StreamReader(file);
        int first = reader.Read();
        while (first is ' ' or '\n' or '\r' or '\t' or 0xFEFF) first = reader.Read();
        return first == '{';
    }
}
