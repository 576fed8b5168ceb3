namespace Server;

/// <summary>Which items the shop shows, and which of them it sells for pocket money.</summary>
public sealed class Storefront
{
    /// <summary>Currency of the prices that players pay with pocket money.</summary>
    const string kDollars = "USD";

    readonly HashSet<string> _hidden = [];
    readonly Dictionary<string, string> _products = [];
    readonly Dictionary<string, int> _cents = [];

    public Storefront(GameContent content)
    {
        var items = content.Config("jsons/store").GetProperty("store").EnumerateArray();
        var crates = content.Config("jsons/crates").GetProperty("crates").EnumerateArray();
        foreach (var entry in items.Concat(crates))
        {
            var id = entry.GetProperty("id").GetString()!;
            bool isVisible = entry.GetProperty("isv").GetBoolean();
            if (!isVisible)
                _hidden.Add(id);
            var product = entry.TryGetProperty("pid", out var productId) ? productId.GetString() : null;
            if (string.IsNullOrEmpty(product))
                continue;
            _products[id] = product;
            var prices = entry.GetProperty("co").EnumerateArray();
            foreach (var price in prices.Where(price => price.GetProperty("c").GetString() == kDollars))
                _cents[product] = (int)(price.GetProperty("v").GetDecimal() * 100);
        }
    }

    /// <summary>False if the shop's configuration hides the item. Players can't buy it by itself, but may win it, hatch it or get it in an offer.</summary>
    public bool Shows(string item) => !_hidden.Contains(item);

    /// <summary>The product id of an item that is sold for pocket money; null for other items.</summary>
    public string? ProductOf(string item) => _products.GetValueOrDefault(item);

    public int? CentsFor(string product) => _cents.TryGetValue(product, out var cents) ? cents : null;
}
