using System.Text.Json;

namespace Engine;

/// <summary>A set of the layers to which nodes belong. Their names are listed in <c>content/layers.json</c>.</summary>
public record struct Layers(int Bits)
{
    static string[][] sApart = [];
    static Dictionary<string, int> sNumbers = [];
    static Dictionary<string, int> sSortNumbers = [];

    /// <summary>Pairs of layers whose colliders ignore each other.</summary>
    internal static IReadOnlyList<string[]> Apart => sApart;

    internal static Layers All => new(Bits: ~0);

    public static Layers Of(params string[] names)
    {
        int bits = 0;
        foreach (var name in names) bits |= BitOf(name);
        return new(bits);
    }

    public static Layers operator |(Layers a, Layers b) => new(a.Bits | b.Bits);

    /// <summary>Reads <c>Player; Ghost</c>, <c>none</c> or <c>all</c>; null if a name does not exist.</summary>
    public static Layers? Parse(string text)
    {
        text = text.Trim();
        if (text.Equals("none", StringComparison.OrdinalIgnoreCase)) return default(Layers);
        if (text.Equals("all", StringComparison.OrdinalIgnoreCase)) return All;
        int bits = 0;
        foreach (var name in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (!sNumbers.TryGetValue(name, out int number)) return null;
            bits |= 1 << number;
        }
        return new(bits);
    }

    internal readonly bool Has(string layer) => (Bits & BitOf(layer)) != 0;

    /// <summary>The bit of a node's layer. A node without one belongs to the first layer. "Nothing" has no bit, so that no camera shows its nodes.</summary>
    internal static int BitOf(string name)
    {
        if (name == "") return 1;
        if (sNumbers.TryGetValue(name, out int number)) return 1 << number;
        if (name != "Nothing") Log.Once($"There is no layer {name}");
        return 0;
    }

    /// <summary>Position of a sort layer in the drawing order. Greater ones are drawn on top.</summary>
    internal static int SortNumberOf(string sortLayer)
    {
        if (sSortNumbers.TryGetValue(sortLayer == "" ? "Default" : sortLayer, out int number)) return number;
        if (sortLayer != "") Log.Once($"There is no sort layer {sortLayer}");
        return 0;
    }

    internal static void Read(string file)
    {
        using var json = JsonDocument.Parse(File.ReadAllText(file));
        sNumbers = Numbers(Names(json.RootElement.GetProperty("layers")));
        sApart = [.. json.RootElement.GetProperty("apart").EnumerateArray().Select(Names)];
        sSortNumbers = Numbers(Names(json.RootElement.GetProperty("sortLayers")));
    }

    static string[] Names(JsonElement list) => [.. list.EnumerateArray().Select(e => e.GetString() ?? "")];

    /// <summary>The position of each name in the list. Positions that aren't used have an empty name.</summary>
    static Dictionary<string, int> Numbers(string[] names)
    {
        var result = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        for (int i = 0; i < names.Length; i++)
            if (names[i] != "") result.TryAdd(names[i], i);
        return result;
    }
}
