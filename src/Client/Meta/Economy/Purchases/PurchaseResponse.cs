namespace Client;

/// <summary>Result of a purchase.</summary>
public readonly record struct PurchaseResponse(PurchaseStatus PurchaseStatus,
    VLPurchaseFailureReason FailureReason, string ItemId = "", ClaimResponse? ItemResponse = null)
{
    /// <summary>Amount that the player lacked.</summary>
    public int Shortfall { get; init; }

    /// <summary>Currency of the purchase, which may be gems if the player had too little gold. Only set by <see cref="IPurchaseUIController"/>.</summary>
    public string CurrencyTypeUsed { get; init; } = "";

    public bool IsSuccess => ItemResponse?.IsSuccess == true;

    public static PurchaseResponse Failed(VLPurchaseFailureReason reason, string itemId = "", ClaimResponse? response = null) =>
        new(PurchaseStatus.Failure, reason, itemId, response);
}
