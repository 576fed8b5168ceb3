namespace Client;

/// <summary>Request to buy an item.</summary>
public sealed record PurchaseRequestArgs
{
    public string itemId { get; init; } = "";
    public string itemName { get; init; } = "";
    public string itemType { get; init; } = "";

    /// <summary>Amount to pay, if it isn't the price of the item; otherwise 0.</summary>
    public int spendAmount { get; init; }

    /// <summary>The item to buy. If it is missing, it is looked up by <see cref="itemId"/>.</summary>
    public IPurchaseItem? item { get; init; }
    public string currencyTypeUsed { get; init; } = "";
    public Action<PurchaseResponse>? callback { get; init; }
    public UIInteractionData? via { get; init; }

    /// <summary>
    /// More data for the server. If it is null and the purchase gets no response, the player's next attempt counts as the same order.
    /// With data, even an empty dictionary, each attempt is an order of its own.
    /// </summary>
    public Dictionary<string, object?>? context { get; init; }
}
