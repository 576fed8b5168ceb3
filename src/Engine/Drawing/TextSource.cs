using System.Text.Json;

namespace Engine;

/// <summary>A table of texts, which has a file for each language.</summary>
public class TextSource
{
    /// <summary>Ending of a term whose text is shown to players with keyboard and mouse, in place of the one for touch.</summary>
    internal const string kKeyboardEnding = "@keys";

    /// <summary>One language of the table; read when first needed.</summary>
    sealed class Column(string language, string file)
    {
        internal string Language => language;
        internal bool IsOn { get; set; } = true;
        internal Dictionary<string, string>? Terms { get; private set; }
        internal Dictionary<string, string> KeyboardTexts { get; private set; } = [];

        internal void Load()
        {
            if (Terms != null) return;
            using var stream = File.OpenRead(file);
            Terms = JsonSerializer.Deserialize<Dictionary<string, string>>(stream) ?? [];
            KeyboardTexts = Terms.Where(entry => entry.Key.EndsWith(kKeyboardEnding, StringComparison.Ordinal))
                .ToDictionary(entry => entry.Key[..^kKeyboardEnding.Length], entry => entry.Value);
        }
    }

    readonly List<Column> mColumns = [];

    internal TextSource(string name) => Name = name;

    internal string Name { get; }

    public void Enable(string language, bool on)
    {
        int index = IndexOf(language);
        if (index >= 0) mColumns[index].IsOn = on;
    }

    /// <summary>Index of a language by its exact name, including disabled ones; -1 if there is none.</summary>
    public int IndexOf(string language) => mColumns.FindIndex(c => c.Language == language);

    /// <summary>Reads a language before it is needed. Does nothing if there is none with this index.</summary>
    public void Load(int index)
    {
        if (index >= 0 && index < mColumns.Count) mColumns[index].Load();
    }

    internal void Add(string language, string file) => mColumns.Add(new(language, file));

    internal string? Find(string term, string language, bool forKeyboard)
    {
        foreach (var column in mColumns)
        {
            if (column.Language != language || !column.IsOn) continue;
            column.Load();
            var texts = forKeyboard ? column.KeyboardTexts : column.Terms!;
            if (texts.TryGetValue(term, out var text) && text != "") return text;
        }
        return null;
    }
}
