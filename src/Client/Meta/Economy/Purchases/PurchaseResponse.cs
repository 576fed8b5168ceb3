namespace Client;

/// <summary>The end of a purchase.</summary>
public readonly record struct PurchaseResponse(PurchaseStatus PurchaseStatus,
    VLPurchaseFailureReason FailureReason, string ItemId = "", ClaimResponse? ItemResponse = null)
{
    /// <summary>How much of the price was missing.</summary>
    public int Shortfall { get; init; }

    /// <summary>With what it was paid: for want of gold the player may have taken his gems.</summary>
    public string CurrencyTypeUsed { get; init; } = "";

    public bool IsSuccess => ItemResponse?.IsSuccess == true;

    public static PurchaseResponse Failed(VLPurchaseFailureReason reason, string itemId = "", ClaimResponse? response = null) =>
        new(PurchaseStatus.Failure, reason, itemId, response);
}
