namespace Client;

/// <summary>Entry point for purchases. Calls the callback of each request once.</summary>
public sealed class PurchaseManager : IPurchaseController, IDisposable
{
    const string kFailed = "Purchase failed";

    static readonly PlayerOwned<PurchaseManager> sInstance = new(() => new PurchaseManager());

    readonly GameCurrencyPurchaseHandler gameCurrencyPurchaseHandler;
    readonly IAPPurchaseHandler inappPurchaseHandler;

    PurchaseManager()
    {
        gameCurrencyPurchaseHandler = new GameCurrencyPurchaseHandler(this);
        inappPurchaseHandler = new IAPPurchaseHandler((item, via, rewards) => OnIAPPurchaseSuccesful?.Invoke(item, via, rewards),
            (product, transaction, reason, item) => OnIAPPurchaseFail?.Invoke(product, transaction, reason, item),
            () => OnProductsRetrieved?.Invoke());
    }

    public static event OnPurchaseDel? OnIAPPurchaseSuccesful;
    public static event OnPurchaseFailDel? OnIAPPurchaseFail;
    public static event OnProductsRetrievedDel? OnProductsRetrieved;

    public static PurchaseManager Instance => sInstance.Value;

    /// <summary>True while a purchase in the pretend store is in progress.</summary>
    public static bool IsInappInProgress => Instance.inappPurchaseHandler.IsPurchaseInProgress;

    public void Dispose() => inappPurchaseHandler.Dispose();

    public int GetWalletDetails(string currencyType) => VLSDKManager.CurrentPlayerGame?.GetWalletValue(currencyType) ?? 0;
    public bool IsItemPurchased(string itemId) => VLSDKManager.CurrentPlayerGame?.IsItemOwned(itemId) ?? false;
    public double GetCurrencyAmountRequired(string currencyType, double itemPrice) => itemPrice - GetWalletDetails(currencyType);

    /// <summary>The first pack that contains at least the missing amount.</summary>
    public StoreItem? GetGameCurrencyStoreItemForRequiredAmount(string currencyType, double itemPrice)
    {
        double missing = GetCurrencyAmountRequired(currencyType, itemPrice);
        return Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(currencyType, (int)Math.Ceiling(missing));
    }

    /// <summary>Adds missing data to the request, and passes it on to the handler for game currency or for the pretend store.</summary>
    public void Purchase(PurchaseRequestArgs purchaseRequestArgs, string via = "")
    {
        var request = WithLocation(purchaseRequestArgs, via);
        // The request may contain only the item's id.
        if (request.item is null && GameElementManager.GetGameElementById(request.itemId) is { } element)
        {
            RenameInCatalogue(element, request.itemName);
            request = request with { item = element };
        }
        // The context is sent to the server, but "via" is only for the analytics.
        request.context?.Remove("via");
        if (request.item is not { } item)
        {
            request.callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable));
            return;
        }
        bool costsRealMoney = item.IsInAppPurchase || GameElementCurrencyType.IsRealMoney(request.currencyTypeUsed);
        if (!costsRealMoney)
        {
            gameCurrencyPurchaseHandler.Purchase(request);
            return;
        }
        if (FindStoreItem(item) is not { ProductId.Length: > 0 } storeItem)
        {
            request.callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.ProductUnavailable, item.Id));
            return;
        }
        inappPurchaseHandler.Purchase(request with
        {
            item = storeItem,
            // An offer is paid for as a product of the store, but the player receives the offer itself.
            itemId = item.ItemType == StoreItemType.Offer ? item.Id : storeItem.Id,
            itemType = request.itemType != "" ? request.itemType : storeItem.ItemType,
        });
    }

    /// <summary>Adds the place where the player buys the item, for the analytics; "" changes nothing.</summary>
    static PurchaseRequestArgs WithLocation(PurchaseRequestArgs request, string location)
    {
        if (location == "") return request;
        var interaction = request.via ?? new UIInteractionData();
        return request with { via = interaction with { eventLocation = location } };
    }

    /// <summary>Gives the element the name under which the analytics log the purchase. The element keeps that name after the purchase.</summary>
    /// <param name="name">If it is empty, an element without a name is named after its description.</param>
    static void RenameInCatalogue(GameElement element, string name)
    {
        if (name != "") element.Name = name;
        else if (element.Name == "") element.Name = element.Description;
    }

    /// <summary>Fetches the products of the pretend store, and items that were paid for but not delivered.</summary>
    public void RequestIAPProductData() => inappPurchaseHandler.Init().Forget();

    public string GetErrorMessageForPurchaseFailReason(VLPurchaseFailureReason failureReason) => ScriptLocalization.Get(failureReason switch
    {
        VLPurchaseFailureReason.ExistingPurchasePending or VLPurchaseFailureReason.DuplicateTransaction => "This item has already been purchased",
        VLPurchaseFailureReason.UserCancelled => "Purchase has been cancelled",
        VLPurchaseFailureReason.PaymentDeclined => "Purchase has been declined.Please try again later",
        VLPurchaseFailureReason.InsufficientFunds => "Insufficient funds available.",
        _ => ErrorMessages.TermFor(kFailed),
    });

    static StoreItem? FindStoreItem(IPurchaseItem item)
    {
        var itemOfProduct = item.ProductId.Length > 0 ? Store.GetStoreItemByProductId(item.ProductId) : null;
        return itemOfProduct ?? Store.GetStoreItemById(item.Id);
    }
}
