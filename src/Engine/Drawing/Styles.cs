/*
 * Holds the surface and text styles from a JSON file and finds them by name. Read fills both
 * tables, after Merged has resolved what each entry inherits, and then raises Version. Until then,
 * or for an unknown name, a lookup returns a fallback.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>The styles of panels and texts, by the names that templates use.</summary>
static class Styles
{
    sealed class ColorReader : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Color.Parse(reader.GetString() ?? "") ?? throw new JsonException("not a colour");

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>
    /// A key without a matching property makes the reading fail instead of being ignored.
    /// </summary>
    static readonly JsonSerializerOptions sOptions = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new ColorReader() },
    };

    static readonly SurfaceStyle sNoSurface = new() { Top = Color.White };
    static readonly TextStyle sNoText = new();

    static Dictionary<string, SurfaceStyle> sSurfaces = [];
    static Dictionary<string, TextStyle> sTexts = [];

    /// <summary>Rises each time the styles are read, so that everything is drawn again.</summary>
    internal static int Version { get; private set; }

    /// <summary>Names of all text styles.</summary>
    internal static IReadOnlyCollection<string> Texts => sTexts.Keys;

    /// <summary>
    /// An unknown name gets the style panel, or plain white if that is missing too. An empty name
    /// does so without a message.
    /// </summary>
    internal static SurfaceStyle Surface(string name)
    {
        if (sSurfaces.TryGetValue(name, out var style)) return style;
        if (name != "") Log.Once($"There is no surface {name}");
        return sSurfaces.GetValueOrDefault("panel", sNoSurface);
    }

    internal static TextStyle Text(string name)
    {
        if (sTexts.TryGetValue(name, out var style)) return style;
        if (name != "") Log.Once($"There is no text style {name}");
        return sTexts.GetValueOrDefault("body", sNoText);
    }

    internal static void Read(string file)
    {
        var json = JsonNode.Parse(File.ReadAllText(file))!;
        sSurfaces = ReadAll<SurfaceStyle>(json["surfaces"]!.AsObject());
        sTexts = ReadAll<TextStyle>(json["texts"]!.AsObject());
        // Raised last, so that the new number stands for two new tables.
        Version++;
    }

    static Dictionary<string, T> ReadAll<T>(JsonObject table)
    {
        var result = new Dictionary<string, T>(StringComparer.OrdinalIgnoreCase);
        foreach (var name in table.Select(p => p.Key)) result[name] = Merged(table, name).Deserialize<T>(sOptions)!;
        return result;
    }

    /// <summary>The style with all values that it inherits from the one named by <c>like</c>.</summary>
    static JsonObject Merged(JsonObject table, string name)
    {
        var own = table[name]!.AsObject();
        if (own["like"] is not { } like) return own.DeepClone().AsObject();
        // The name must exist in the same table, in the same case, and the chain must end at an
        // entry without like.
        var result = Merged(table, like.GetValue<string>());
        // Own values win: with radius 10 inherited and 20 here, the result has 20. The key like is
        // left out because SurfaceStyle has no such property, and values are cloned because a
        // JsonNode can have only one parent.
        foreach (var (key, value) in own)
            if (key != "like") result[key] = value?.DeepClone();
        return result;
    }
}
