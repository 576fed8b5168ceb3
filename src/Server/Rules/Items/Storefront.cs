namespace Server;

/// <summary>What the shop shows, and which things it sells for real money.</summary>
public sealed class Storefront
{
    readonly HashSet<string> _hidden = [];
    readonly Dictionary<string, string> _products = [];

    public Storefront(GameContent content)
    {
        var entries = content.Config("jsons/store").GetProperty("store").EnumerateArray();
        foreach (var entry in entries.Concat(content.Config("jsons/crates").GetProperty("crates").EnumerateArray()))
        {
            var id = entry.GetProperty("id").GetString()!;
            if (!entry.GetProperty("isv").GetBoolean())
                _hidden.Add(id);
            if (entry.TryGetProperty("pid", out var product) && product.GetString() is { Length: > 0 } name)
                _products[id] = name;
        }
    }

    /// <summary>Things that are never shown are won, hatched or given, not bought.</summary>
    public bool Shows(string item) => !_hidden.Contains(item);

    /// <summary>The store's product behind an item; null when it is not sold for real money.</summary>
    public string? ProductOf(string item) => _products.GetValueOrDefault(item);
}
