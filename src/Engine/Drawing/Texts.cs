using System.Text.Json;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>The game's texts by their terms, in the language that the player chose.</summary>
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

    /// <summary>All that there are, also those that are switched off.</summary>
    public static string[] Languages => [.. sLanguages];
    public static TextSource[] Sources => [.. sSources];
    public static Action? Changed { get; set; }

    /// <summary>Counts the changes of language, so that labels need no handler.</summary>
    internal static int Version { get; private set; }

    /// <summary>The text of a term, with keys and mouse that of its twin <c>TERM@keys</c> if there is one; null if it has none.</summary>
    public static string? Find(string term)
    {
        if (PlayedBy.Touch || Find(term, isTwin: true) is not { } twin) return Find(term, isTwin: false);
        return Key().Replace(twin, static key => Keys.Printed(key.Groups[1].Value));
    }

    /// <summary>A key's letter in a twin, as <c>[W]</c>.</summary>
    [GeneratedRegex(@"\[([A-Z])\]")] private static partial Regex Key();

    internal static void TwinsChanged() => Version++;

    static string? Find(string term, bool isTwin)
    {
        foreach (var source in sSources)
            if (source.Find(term, sLanguage, isTwin) is { } text) return text;
        return null;
    }

    /// <summary>Takes over a folder with one folder for each language.</summary>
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
                if (source == null) sSources.Add(source = new(name));
                source.Add(language, file);
            }
        if (!sLanguages.Contains(sLanguage)) sLanguage = sLanguages.FirstOrDefault("");
        Version++;
    }

    // Lists, such as that of nicknames, are no terms.
    internal static bool IsTable(string file)
    {
        using var reader = new StreamReader(file);
        int first;
        do first = reader.Read(); while (first is ' ' or '\n' or '\r' or '\t' or 0xFEFF);
        return first == '{';
    }
}
