namespace Client;

/// <summary>Request to buy an item.</summary>
public sealed record PurchaseRequestArgs
{
    public string itemId { get; init; } = "";
    public string itemName { get; init; } = "";
    public string itemType { get; init; } = "";
    public int spendAmount { get; init; }

    /// <summary>The item to buy. If it is missing, it is looked up by <see cref="itemId"/>.</summary>
    public IPurchaseItem? item { get; init; }
    public string currencyTypeUsed { get; init; } = "";
    public Action<PurchaseResponse>? callback { get; init; }
    public UIInteractionData? via { get; init; }
    public Dictionary<string, object?>? context { get; init; }
}
