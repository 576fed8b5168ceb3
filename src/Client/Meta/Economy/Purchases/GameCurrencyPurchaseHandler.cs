using Api;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Pays with gold, gems and what else a purse holds.</summary>
public sealed class GameCurrencyPurchaseHandler(IPurchaseController purchaseController) : IPurchaseHandler
{
    const string kInGame = GameAnalyticsEventTracker.kInGame;

    readonly HashSet<string> mUnderWay = [];

    /// <remarks>None for a slot: its crate is not sold twice anyway, and the next crate there is another one. So it is with a reset.</remarks>
    readonly UnansweredOrders mUnanswered = new();

    public int GetExistingWalletDetails(string currencyType) => purchaseController.GetWalletDetails(currencyType);

    public PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed) =>
        item.GetCurrentPrice(currencyTypeUsed) > GetExistingWalletDetails(currencyTypeUsed)
            ? PurchaseCheckStatus.LessCurrency
            : PurchaseCheckStatus.CanPurchase;

    public void Purchase(PurchaseRequestArgs args)
    {
        var (item, currency) = (args.item!, args.currencyTypeUsed);
        // a second tap must not pay twice
        if (!mUnderWay.Add(item.Id))
        {
            args.callback?.Invoke(new(PurchaseStatus.Started, VLPurchaseFailureReason.ExistingPurchasePending, item.Id));
            return;
        }
        string wish = WishOf(args);
        // the purse may have paid for it already
        if (!mUnanswered.Has(wish) && CanPurchase(item, currency) == PurchaseCheckStatus.LessCurrency)
        {
            Answer(args, TooDear(args, null));
            return;
        }
        string order = args.context is null ? mUnanswered.NumberFor(wish) : UnansweredOrders.NewNumber();
        Send(args, order, response =>
        {
            if (UnansweredOrders.IsAnswer(response.Status.Code)) OnAnswered(args, response);
            else Send(args, order, again => OnAnswered(args, again));
        });
    }

    static void Send(PurchaseRequestArgs args, string order, Action<ClaimResponse> answered)
    {
        var (item, currency) = (args.item!, args.currencyTypeUsed);
        var context = new Dictionary<string, object?>(args.context ?? new Dictionary<string, object?>()) { ["order"] = order };
        VLPurchaseRequestManager.Instance.MakePurchaseInGameCurrency(VLSDKManager.PlayerId, VLConstants.ClientGameId, item.Id,
            appliedTo: "", quantity: 1, currency, actualCost: item.GetCurrentPriceAsString(currency), answered,
            costId: currency switch { CUSTOM => "5", Gem => "4", _ => "3" }, context, item.ItemType);
    }

    /// <summary>The same thing for the same money.</summary>
    static string WishOf(PurchaseRequestArgs args) => $"{args.item!.Id} {args.currencyTypeUsed}";

    void OnAnswered(PurchaseRequestArgs args, ClaimResponse response)
    {
        mUnanswered.OnAnswered(WishOf(args), response.Status.Code);
        if (response.IsSuccess)
            Succeed(args, response);
        else if (response.Status.Code is ErrorCode.PurchaseMakePurchaseInsufficientCurrency or ErrorCode.PurchaseMakePurchaseInsufficientCard)
            Answer(args, TooDear(args, response));
        else
            // what the player sees of his purse may be old
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId,
                _ => Answer(args, PurchaseResponse.Failed(VLPurchaseFailureReason.Unknown, args.item!.Id, response)));
    }

    void Succeed(PurchaseRequestArgs args, ClaimResponse response)
    {
        LogTransaction(args.item!, args.currencyTypeUsed, PriceOf(args), args.via, response);
        Answer(args, new(PurchaseStatus.Success, VLPurchaseFailureReason.None, args.item!.Id, response));
    }

    PurchaseResponse TooDear(PurchaseRequestArgs args, ClaimResponse? response) =>
        PurchaseResponse.Failed(VLPurchaseFailureReason.InsufficientFunds, args.item!.Id, response) with
        {
            Shortfall = PriceOf(args) - GetExistingWalletDetails(args.currencyTypeUsed),
        };

    void Answer(PurchaseRequestArgs args, PurchaseResponse response)
    {
        mUnderWay.Remove(response.ItemId);
        args.callback?.Invoke(response);
    }

    static int PriceOf(PurchaseRequestArgs args) =>
        args.spendAmount > 0 ? args.spendAmount : (int)Math.Ceiling(args.item!.GetCurrentPrice(args.currencyTypeUsed));

    static void LogTransaction(IPurchaseItem item, string currencyTypeUsed, int amtSpent, UIInteractionData? via, ClaimResponse claimResponse)
    {
        string name = item is GameElement { Name: "" } element ? element.ItemName.Length > 0 ? element.ItemName : element.Description : item.Name;
        bool isWallet = currencyTypeUsed is Gold or Gem;
        var parameters = new Dictionary<string, object?>();
        foreach (var (key, value) in new[]
        {
            ("eventLocation", via?.eventLocation),
            ("uiAction", via?.uiAction),
            ("uiName", via?.uiName),
            ("itemRarity", item.Rarity),
        })
            if (!string.IsNullOrEmpty(value)) parameters[key] = value;
        foreach (var (key, value) in claimResponse.CustomInfo ?? [])
            if (key != "itemId" && value != null) parameters[key] = value;
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionType = kInGame,
            transactionName = item.ItemType == Gold ? GameAnalyticsEventTracker.ConversionTransaction : GameAnalyticsEventTracker.IGPTransaction,
            SpentProds = [Line(isWallet ? currencyTypeUsed : name, currencyTypeUsed, amtSpent)],
            RecvdProds = item.ItemType == StoreItemType.Offer
                ? GameAnalyticsEventTracker.Instance.GetTransactionItems(claimResponse.Rewards, kInGame) ?? []
                : [Line(name, item.ItemType, item.PackContentQuantity)],
            parameters = parameters,
        });
    }

    static TransactionItem Line(string name, string type, int amount) =>
        type is Gold or Gem ? TransactionItem.GetTransactionCurrency(name, type, amount, false) : TransactionItem.GetTransactionItem(name, type, amount);
}
