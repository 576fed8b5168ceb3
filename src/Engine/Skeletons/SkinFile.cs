using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Xml.Linq;

namespace Engine;

/// <summary>A skin: the SVG text of its parts, in which colours can be replaced, and other rest positions for some bones.</summary>
sealed class SkinFile
{
    /// <summary>Rest position of a bone. Without an angle, the bone keeps that of the skeleton.</summary>
    internal readonly record struct Place(float X, float Y, float? Angle);

    static readonly ConcurrentDictionary<string, SkinFile?> sFiles = new();
    static readonly string[] sDefaultTones = ["#B9B4E6", "#9C8DBD", "#E0DDF4"];

    /// <summary>Names of the tones that take the player's colour.</summary>
    internal static readonly string[] ToneNames = ["base", "shadow", "highlight"];

    // Stored as UTF-8, since all skins stay in memory and would take twice as much as strings.
    readonly Dictionary<string, byte[]> mParts = [];

    SkinFile(string path, XElement root)
    {
        Path = path;
        Over = (string?)root.Attribute("data-over") ?? "";
        Tones = ((string?)root.Attribute("data-tones"))?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? sDefaultTones;
        foreach (var part in root.Elements())
            if ((string?)part.Attribute("id") is { } id)
                mParts[id] = part.HasElements ? Encoding.UTF8.GetBytes(part.ToString(SaveOptions.DisableFormatting)) : [];
        string bones = (string?)root.Attribute("data-bones") ?? "";
        foreach (var bone in bones.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            // NAME X Y [ANGLE]
            var words = bone.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            Places[words[0]] = new(Number(words[1]), Number(words[2]), words.Length > 3 ? Number(words[3]) : null);
        }
    }

    internal string Path { get; }

    /// <summary>Name of the skin beneath this one; empty if there is none.</summary>
    internal string Over { get; }

    /// <summary>Colours in this skin that the player's colour replaces, in the order of <see cref="ToneNames"/>.</summary>
    internal string[] Tones { get; }

    /// <summary>Rest positions that this skin gives to bones, by name of the bone.</summary>
    internal Dictionary<string, Place> Places { get; } = [];

    internal bool Has(string part) => mParts.ContainsKey(part);

    /// <summary>Whether the skin hides a part: the part is in the file, but has no content.</summary>
    internal bool IsEmpty(string part) => mParts[part].Length == 0;

    /// <summary>SVG text of a part.</summary>
    internal string TextOf(string part) => Encoding.UTF8.GetString(mParts[part]);

    internal bool IsDyed(string part, int tone) => TextOf(part).Contains(Tones[tone], StringComparison.OrdinalIgnoreCase);

    /// <summary>Finds a skin; null if its file is missing or damaged. A missing file is no error: such a skin adds nothing.</summary>
    internal static SkinFile? Find(string folder, string name) => sFiles.GetOrAdd(System.IO.Path.Combine(folder, name + ".svg"), static path =>
    {
        if (!File.Exists(path)) return null;
        try { return new(path, XElement.Load(path, LoadOptions.PreserveWhitespace)); }
        catch (Exception error) when (error is System.Xml.XmlException or FormatException or IOException)
        {
            Log.Once($"{path}: {error.Message}");
            return null;
        }
    });

    /// <summary>Forgets all skins, so that changed files are read again.</summary>
    internal static void Clear() => sFiles.Clear();

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
