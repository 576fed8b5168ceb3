namespace Client;

/// <summary>Request of a screen to sell an item to the player.</summary>
public sealed record PurchaseUIArgs(IPurchaseItem item)
{
    /// <summary>Called with the result. Not called if the purchase is refused because another one is in progress.</summary>
    public Action<PurchaseResponse>? purchaseCallback { get; init; }
    public UIInteractionData via { get; init; } = new();

    /// <summary>Currency to pay with; by default the currency of the item's first price.</summary>
    public string currencyTypeUsed { get; init; } = item.DefaultCurrencyType;

    /// <summary>True if the player has already confirmed the price.</summary>
    public bool isAsked { get; init; }

    /// <summary>Called after a failure. Returns whether the player has the item anyway: the server may have sold it before the connection broke.</summary>
    public Func<bool>? hasIt { get; init; }
}
