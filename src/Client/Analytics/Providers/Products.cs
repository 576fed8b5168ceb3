namespace Tarsel.Analytics.Providers;

/// <summary>Converts one side of a transaction to the format of the event log.</summary>
public static class Products
{
    public static Dictionary<string, object?> From(IEnumerable<TransactionItem>? lines)
    {
        var products = new Dictionary<string, object?>();
        foreach (var line in lines ?? [])
        {
            int amount = (int)Math.Ceiling(line.amount);
            if (line is { isCurrency: true, isRealCurrency: true })
            {
                products["realCurrency"] = new Dictionary<string, object?> { ["type"] = line.type, ["amount"] = amount };
                continue;
            }
            string kind = line.isCurrency ? "virtualCurrencies" : "items";
            if (products.GetValueOrDefault(kind) is not List<object> list) products[kind] = list = [];
            list.Add(new Dictionary<string, object?> { ["name"] = line.name, ["type"] = line.type, ["amount"] = amount });
        }
        return products;
    }
}
