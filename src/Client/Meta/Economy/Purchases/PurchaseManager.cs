namespace Client;

/// <summary>The till: every purchase of the game goes through it and is answered exactly once.</summary>
public sealed class PurchaseManager : IPurchaseController
{
    const string kFailed = "Purchase failed";

    readonly GameCurrencyPurchaseHandler gameCurrencyPurchaseHandler;

    PurchaseManager() => gameCurrencyPurchaseHandler = new GameCurrencyPurchaseHandler(this);

    public static PurchaseManager Instance => field ??= new PurchaseManager();

    public int GetWalletDetails(string currencyType) => VLSDKManager.CurrentPlayerGame?.GetWalletValue(currencyType) ?? 0;
    public bool IsItemPurchased(string itemId) => VLSDKManager.CurrentPlayerGame?.IsItemOwned(itemId) ?? false;
    public double GetCurrencyAmountRequired(string currencyType, double itemPrice) => itemPrice - GetWalletDetails(currencyType);

    /// <summary>The first pack that makes up for what is missing.</summary>
    public StoreItem? GetGameCurrencyStoreItemForRequiredAmount(string currencyType, double itemPrice) =>
        Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(currencyType, (int)Math.Ceiling(GetCurrencyAmountRequired(currencyType, itemPrice)));

    public void Purchase(PurchaseRequestArgs purchaseRequestArgs, string via = "")
    {
        var request = purchaseRequestArgs;
        if (via != "") request = request with { via = (request.via ?? new UIInteractionData()) with { eventLocation = via } };
        if (request.item is null && GameElementManager.GetGameElementById(request.itemId) is { } element)
        {
            element.Name = request.itemName != "" ? request.itemName : element.Name != "" ? element.Name : element.Description;
            request = request with { item = element };
        }
        request.context?.Remove("via");
        // nothing is sold for real money on a desktop without a shop
        if (request.item is not { } item || item.IsInAppPurchase || GameElementCurrencyType.IsRealMoney(request.currencyTypeUsed))
            request.callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, request.item?.Id ?? ""));
        else
            gameCurrencyPurchaseHandler.Purchase(request);
    }

    public string GetErrorMessageForPurchaseFailReason(VLPurchaseFailureReason failureReason) => ScriptLocalization.Get(failureReason switch
    {
        VLPurchaseFailureReason.ExistingPurchasePending or VLPurchaseFailureReason.DuplicateTransaction => "This item has already been purchased",
        VLPurchaseFailureReason.UserCancelled => "Purchase has been cancelled",
        VLPurchaseFailureReason.PaymentDeclined => "Purchase has been declined.Please try again later",
        VLPurchaseFailureReason.InsufficientFunds => "Insufficient funds available.",
        _ => kFailed,
    });
}
