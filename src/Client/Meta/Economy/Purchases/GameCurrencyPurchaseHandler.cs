using Api;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Handles purchases that are paid from the wallet, with gold, gems or other currencies.</summary>
public sealed class GameCurrencyPurchaseHandler(IPurchaseController purchaseController) : IPurchaseHandler
{
    const string kInGame = GameAnalyticsEventTracker.kInGame;

    readonly HashSet<string> mPendingItems = [];

    /// <summary>
    /// Purchases that got no response. If the player tries one of them again, it has the same order number, so that the server charges only once.
    /// Purchases with a context aren't stored: they may be for a crate slot, and the next one for another slot.
    /// </summary>
    readonly UnansweredOrders mUnansweredOrders = new();

    public int GetExistingWalletDetails(string currencyType) => purchaseController.GetWalletDetails(currencyType);

    public PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed) =>
        item.GetCurrentPrice(currencyTypeUsed) > GetExistingWalletDetails(currencyTypeUsed)
            ? PurchaseCheckStatus.LessCurrency
            : PurchaseCheckStatus.CanPurchase;

    public void Purchase(PurchaseRequestArgs args)
    {
        var item = args.item!;
        string currency = args.currencyTypeUsed;
        // A second tap must not pay twice.
        if (!mPendingItems.Add(item.Id))
        {
            args.callback?.Invoke(new(PurchaseStatus.Started, VLPurchaseFailureReason.ExistingPurchasePending, item.Id));
            return;
        }
        string key = KeyOf(args);
        // If an earlier attempt got no response, the wallet isn't checked, since it may have been charged already.
        if (!mUnansweredOrders.Has(key) && CanPurchase(item, currency) == PurchaseCheckStatus.LessCurrency)
        {
            Finish(args, InsufficientFundsResponse(args, response: null));
            return;
        }
        string order = args.context is null ? mUnansweredOrders.NumberFor(key) : UnansweredOrders.NewNumber();
        Send(args, order, response =>
        {
            if (UnansweredOrders.IsAnswer(response.Status.Code)) OnAnswered(args, response);
            // Without a response, the order is sent once more.
            else Send(args, order, again => OnAnswered(args, again));
        });
    }

    static void Send(PurchaseRequestArgs args, string order, Action<ClaimResponse> answered)
    {
        var item = args.item!;
        string currency = args.currencyTypeUsed;
        var context = new Dictionary<string, object?>(args.context ?? []) { ["order"] = order };
        // The kind of price. The server only looks for "1", a payment in the pretend store.
        string costId = currency switch { CUSTOM => "5", Gem => "4", _ => "3" };
        VLPurchaseRequestManager.Instance.MakePurchaseInGameCurrency(VLSDKManager.PlayerId, VLConstants.ClientGameId, item.Id,
            appliedTo: "", quantity: 1, currency, actualCost: item.GetCurrentPriceAsString(currency), answered,
            costId, context, item.ItemType);
    }

    /// <summary>Key of a purchase. All attempts to buy an item with the same currency have the same key.</summary>
    static string KeyOf(PurchaseRequestArgs args) => $"{args.item!.Id} {args.currencyTypeUsed}";

    void OnAnswered(PurchaseRequestArgs args, ClaimResponse response)
    {
        mUnansweredOrders.ForgetIfAnswered(KeyOf(args), response.Status.Code);
        if (response.IsSuccess)
            Succeed(args, response);
        else if (response.Status.Code is ErrorCode.PurchaseMakePurchaseInsufficientCurrency or ErrorCode.PurchaseMakePurchaseInsufficientCard)
            Finish(args, InsufficientFundsResponse(args, response));
        else
            // The wallet that the player sees may be outdated.
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId,
                _ => Finish(args, PurchaseResponse.Failed(VLPurchaseFailureReason.Unknown, args.item!.Id, response)));
    }

    void Succeed(PurchaseRequestArgs args, ClaimResponse response)
    {
        LogTransaction(args.item!, args.currencyTypeUsed, PriceOf(args), args.via, response);
        Finish(args, new(PurchaseStatus.Success, VLPurchaseFailureReason.None, args.item!.Id, response));
    }

    PurchaseResponse InsufficientFundsResponse(PurchaseRequestArgs args, ClaimResponse? response) =>
        PurchaseResponse.Failed(VLPurchaseFailureReason.InsufficientFunds, args.item!.Id, response) with
        {
            Shortfall = PriceOf(args) - GetExistingWalletDetails(args.currencyTypeUsed),
        };

    void Finish(PurchaseRequestArgs args, PurchaseResponse response)
    {
        mPendingItems.Remove(response.ItemId);
        args.callback?.Invoke(response);
    }

    static int PriceOf(PurchaseRequestArgs args) =>
        args.spendAmount > 0 ? args.spendAmount : (int)Math.Ceiling(args.item!.GetCurrentPrice(args.currencyTypeUsed));

    static void LogTransaction(IPurchaseItem item, string currencyTypeUsed, int amtSpent, UIInteractionData? via, ClaimResponse claimResponse)
    {
        string name = NameOf(item);
        // Gold and gems are listed by their own names, other currencies by the name of the item that they paid for.
        string spentName = currencyTypeUsed is Gold or Gem ? currencyTypeUsed : name;
        var parameters = ParametersOf(item, via, claimResponse);
        var received = item.ItemType == StoreItemType.Offer
            ? GameAnalyticsEventTracker.Instance.GetTransactionItems(claimResponse.Rewards, kInGame)
            : [ToTransactionItem(name, item.ItemType, item.PackContentQuantity)];
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionType = kInGame,
            transactionName = item.ItemType == Gold ? GameAnalyticsEventTracker.ConversionTransaction : GameAnalyticsEventTracker.IGPTransaction,
            SpentProds = [ToTransactionItem(spentName, currencyTypeUsed, amtSpent)],
            RecvdProds = received ?? [],
            parameters = parameters,
        });
    }

    /// <summary>Name of an item in the analytics. An element of the catalogue may have no name of its own.</summary>
    static string NameOf(IPurchaseItem item)
    {
        if (item is GameElement { Name: "" } unnamed)
            return unnamed.ItemName.Length > 0 ? unnamed.ItemName : unnamed.Description;
        return item.Name;
    }

    static Dictionary<string, object?> ParametersOf(IPurchaseItem item, UIInteractionData? via, ClaimResponse claimResponse)
    {
        var parameters = new Dictionary<string, object?>();
        AddIfSet("eventLocation", via?.eventLocation);
        AddIfSet("uiAction", via?.uiAction);
        AddIfSet("uiName", via?.uiName);
        AddIfSet("itemRarity", item.Rarity);
        // Reports what the response says about the purchase beyond the rewards. Today that is nothing, since the server sends no CustomInfo.
        foreach (var (key, value) in claimResponse.CustomInfo ?? [])
            if (key != "itemId" && value != null) parameters[key] = value;
        return parameters;

        void AddIfSet(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value)) parameters[key] = value;
        }
    }

    static TransactionItem ToTransactionItem(string name, string type, int amount)
    {
        if (type is Gold or Gem) return TransactionItem.GetTransactionCurrency(name, type, amount, isReal: false);
        return TransactionItem.GetTransactionItem(name, type, amount);
    }
}
