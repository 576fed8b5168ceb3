namespace Client;

/// <summary>What is to be bought, and who wants to hear of it.</summary>
public sealed record PurchaseRequestArgs
{
    public string itemId { get; init; } = "";
    public string itemName { get; init; } = "";
    public string itemType { get; init; } = "";
    public int spendAmount { get; init; }

    /// <summary>Looked up by <see cref="itemId"/> when it is missing.</summary>
    public IPurchaseItem? item { get; init; }
    public string currencyTypeUsed { get; init; } = "";
    public Action<PurchaseResponse>? callback { get; init; }
    public UIInteractionData? via { get; init; }
    public Dictionary<string, object?>? context { get; init; }
}
