using Api;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Pays with gold, gems and what else a purse holds.</summary>
public sealed class GameCurrencyPurchaseHandler(IPurchaseController purchaseController) : IPurchaseHandler
{
    const string kInGame = GameAnalyticsEventTracker.kInGame;

    readonly HashSet<string> mUnderWay = [];

    public int GetExistingWalletDetails(string currencyType) => purchaseController.GetWalletDetails(currencyType);

    public PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed) =>
        item.GetCurrentPrice(currencyTypeUsed) > GetExistingWalletDetails(currencyTypeUsed) ? PurchaseCheckStatus.LessCurrency : PurchaseCheckStatus.CanPurchase;

    public void Purchase(PurchaseRequestArgs args)
    {
        var (item, currency) = (args.item!, args.currencyTypeUsed);
        // a second tap must not pay twice
        if (!mUnderWay.Add(item.Id))
        {
            args.callback?.Invoke(new(PurchaseStatus.Started, VLPurchaseFailureReason.ExistingPurchasePending, item.Id));
            return;
        }
        if (CanPurchase(item, currency) == PurchaseCheckStatus.LessCurrency)
        {
            Answer(args, TooDear(args, null));
            return;
        }
        bool wasOwned = purchaseController.IsItemPurchased(item.Id);
        VLPurchaseRequestManager.Instance.MakePurchaseInGameCurrency(VLSDKManager.PlayerId, VLConstants.ClientGameId, item.Id, "", 1, currency,
            item.GetCurrentPriceAsString(currency), response => OnAnswered(args, wasOwned, response), currency switch { CUSTOM => "5", Gem => "4", _ => "3" }, args.context, item.ItemType);
    }

    void OnAnswered(PurchaseRequestArgs args, bool wasOwned, ClaimResponse response)
    {
        string itemId = args.item!.Id;
        if (response.IsSuccess)
            Succeed(args, response);
        else if (response.Status.Code is ErrorCode.PurchaseMakePurchaseInsufficientCurrency or ErrorCode.PurchaseMakePurchaseInsufficientCard)
            Answer(args, TooDear(args, response));
        else
            // The line may have broken after the server had sold it: the record tells.
            VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ =>
            {
                if (!wasOwned && purchaseController.IsItemPurchased(itemId)) Succeed(args, new ClaimResponse(ErrorCode.Success, "", itemId));
                else Answer(args, PurchaseResponse.Failed(VLPurchaseFailureReason.Unknown, itemId, response));
            });
    }

    void Succeed(PurchaseRequestArgs args, ClaimResponse response)
    {
        LogTransaction(args.item!, args.currencyTypeUsed, PriceOf(args), args.via, response);
        Answer(args, new(PurchaseStatus.Success, VLPurchaseFailureReason.None, args.item!.Id, response));
    }

    PurchaseResponse TooDear(PurchaseRequestArgs args, ClaimResponse? response) =>
        PurchaseResponse.Failed(VLPurchaseFailureReason.InsufficientFunds, args.item!.Id, response) with { Shortfall = PriceOf(args) - GetExistingWalletDetails(args.currencyTypeUsed) };

    void Answer(PurchaseRequestArgs args, PurchaseResponse response)
    {
        mUnderWay.Remove(response.ItemId);
        args.callback?.Invoke(response);
    }

    static int PriceOf(PurchaseRequestArgs args) => args.spendAmount > 0 ? args.spendAmount : (int)Math.Ceiling(args.item!.GetCurrentPrice(args.currencyTypeUsed));

    static void LogTransaction(IPurchaseItem item, string currencyTypeUsed, int amtSpent, UIInteractionData? via, ClaimResponse claimResponse)
    {
        string name = item is GameElement { Name: "" } element ? element.ItemName.Length > 0 ? element.ItemName : element.Description : item.Name;
        bool isWallet = currencyTypeUsed is Gold or Gem;
        var parameters = new Dictionary<string, object?>();
        foreach (var (key, value) in new[] { ("eventLocation", via?.eventLocation), ("uiAction", via?.uiAction), ("uiName", via?.uiName), ("itemRarity", item.Rarity) })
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
