/*
 * Groups the items of a transaction under up to three keys, where realCurrency holds a single
 * entry, and virtualCurrencies and items hold lists created on first use, so a kind that doesn't
 * occur has no key.
 */
namespace Tarsel.Analytics.Providers;

/// <summary>Converts one side of a transaction to the format of the event log.</summary>
public static class Products
{
    public static Dictionary<string, object?> From(IEnumerable<TransactionItem>? items)
    {
        var products = new Dictionary<string, object?>();
        foreach (var item in items ?? [])
        {
            // Rounds up, so 4.99 is logged as 5.
            int amount = (int)Math.Ceiling(item.amount);
            if (item is { isCurrency: true, isRealCurrency: true })
            {
                // A single entry, not a list: a second real-currency item would replace the first.
                products["realCurrency"] = new Dictionary<string, object?> { ["type"] = item.type, ["amount"] = amount };
                continue;
            }
            string kind = item.isCurrency ? "virtualCurrencies" : "items";
            if (products.GetValueOrDefault(kind) is not List<object> list)
            {
                list = [];
                products[kind] = list;
            }
            list.Add(new Dictionary<string, object?> { ["name"] = item.name, ["type"] = item.type, ["amount"] = amount });
        }
        return products;
    }
}
