namespace Client;

/// <summary>What a screen lets the player buy, and who hears how that ended.</summary>
public sealed record PurchaseUIArgs(IPurchaseItem item)
{
    /// <summary>Called exactly once, when the loading popup is gone.</summary>
    public Action<PurchaseResponse>? purchaseCallback { get; init; }
    public UIInteractionData via { get; init; } = new();

    /// <summary>What the thing usually costs, unless it is said.</summary>
    public string currencyTypeUsed { get; init; } = item.DefaultCurrencyType;

    /// <summary>He has just said yes to a question that named the price.</summary>
    public bool isAsked { get; init; }

    /// <summary>Asked after a failure: the server may have sold it before the line broke.</summary>
    public Func<bool>? hasIt { get; init; }
}
