using System.Globalization;
using Api;

namespace Client;

/// <summary>
/// Handles purchases for pocket money. The pretend store takes the payment and returns a token, which the server exchanges for the item.
/// If the connection breaks or the game is closed in between, the item is delivered at the next start or visit to the shop.
/// </summary>
public sealed class IAPPurchaseHandler(OnPurchaseDel onPurchaseSuccesful, OnPurchaseFailDel onPurchaseFail, OnProductsRetrievedDel onProductsRetrieved)
    : IPurchaseHandler, IDisposable
{
    const int kMaxAttempts = 4;
    const float kRetryDelay = 0.7f;
    const string kPretendStoreCostId = "1";

    readonly PretendStoreClient store = new(VLSDKManager.Instance.SDK.GetGRPCChannel());
    Task? mInit;
    bool mHasEnded;

    public bool IsPurchaseInProgress { get; private set; }

    /// <summary>Stops retrying. Items that are paid for but not delivered are requested at the next start.</summary>
    public void Dispose() => mHasEnded = true;

    /// <summary>Publishes the products of the pretend store, and delivers items that were paid for but haven't arrived.</summary>
    public Task Init()
    {
        if (mInit is null or { IsCompleted: true }) mInit = RequestProductData();
        return mInit;
    }

    public PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed) => PurchaseCheckStatus.CanPurchase;

    /// <summary>Buys an item for pocket money. In the request, <c>item</c> is the store's entry and <c>itemId</c> is what the player receives.</summary>
    public void Purchase(PurchaseRequestArgs args)
    {
        if (IsPurchaseInProgress) args.callback?.Invoke(new(PurchaseStatus.Started, VLPurchaseFailureReason.ExistingPurchasePending, args.item!.Id));
        else PurchaseProduct(args, (StoreItem)args.item!).Forget();
    }

    async Task PurchaseProduct(PurchaseRequestArgs args, StoreItem entry)
    {
        IsPurchaseInProgress = true;
        PurchaseResponse response;
        try
        {
            response = await DeliverOrSell(args, entry);
        }
        finally
        {
            IsPurchaseInProgress = false;
        }
        // The game was closed during the purchase.
        if (!UIManager.Instance.IsAlive()) return;
        if (response.IsSuccess) onPurchaseSuccesful(entry, args.via, response.ItemResponse?.Rewards);
        // If the store doesn't respond or doesn't sell the product, no purchase has begun, so none has failed.
        else if (response.FailureReason != VLPurchaseFailureReason.ProductUnavailable)
            onPurchaseFail(entry.ProductId, transactionId: "", response.FailureReason, entry);
        args.callback?.Invoke(response);
    }

    /// <summary>Delivers the item if the player has already paid for it, but hasn't received it. Otherwise opens the checkout screen.</summary>
    async Task<PurchaseResponse> DeliverOrSell(PurchaseRequestArgs args, StoreItem entry)
    {
        if (await store.FetchPocketMoney() is not { IsSuccess: true, Response: { } money })
            return PurchaseResponse.Failed(VLPurchaseFailureReason.ProductUnavailable, entry.Id,
                new ClaimResponse(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE, entry.ProductId));
        var payment = money.Unclaimed.FirstOrDefault(owed => owed.ProductId == entry.ProductId && owed.ItemId == args.itemId);
        if (payment is null) return await PretendStoreSheet.Ask(PretendSale.Of(entry, args.itemId, money, () => PayAndFetch(args, entry)));
        var claimed = await ProcessPurchase(payment, args.itemType);
        return OnVerificationDone(claimed, entry);
    }

    async Task<PurchaseResponse> PayAndFetch(PurchaseRequestArgs args, StoreItem entry)
    {
        string orderId = Guid.NewGuid().ToString("N", CultureInfo.InvariantCulture);
        var paid = await KeepTrying(() => store.Pay(orderId, entry.ProductId, args.itemId), answer => answer.Status);
        if (paid is not { IsSuccess: true, Response: { } payment }) return OnPurchaseFailed(paid.Status, entry);
        var claimed = await ProcessPurchase(payment, args.itemType);
        return OnVerificationDone(claimed, entry);
    }

    /// <summary>Result of a payment that has failed.</summary>
    static PurchaseResponse OnPurchaseFailed(ErrorCode code, StoreItem entry)
    {
        var reason = code switch
        {
            ErrorCode.PurchaseMakePurchaseInsufficientCurrency => VLPurchaseFailureReason.PaymentDeclined,
            ErrorCode.PurchaseMakePurchaseRewardNotAvailable => VLPurchaseFailureReason.ProductUnavailable,
            _ => VLPurchaseFailureReason.Unknown,
        };
        return PurchaseResponse.Failed(reason, entry.Id, new ClaimResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE, entry.ProductId));
    }

    static PurchaseResponse OnVerificationDone(ClaimResponse claimed, StoreItem entry) => claimed.IsSuccess
        ? new(PurchaseStatus.Success, VLPurchaseFailureReason.None, entry.Id, claimed)
        : PurchaseResponse.Failed(VLPurchaseFailureReason.VerificationFailed, entry.Id, claimed);

    /// <summary>Exchanges a payment for its item. Also succeeds if the item was delivered before and only the response was lost.</summary>
    async Task<ClaimResponse> ProcessPurchase(Payment payment, string itemType)
    {
        var claimed = await KeepTrying(() => VerifyPurchase(payment, itemType), answer => answer.Status.Code);
        if (claimed.Status.Code != ErrorCode.PurchaseMakePurchaseAlreadyConsumed) return claimed;
        // The lost response would have updated the player's data.
        var fetched = new TaskCompletionSource();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => fetched.SetResult());
        await fetched.Task;
        return new ClaimResponse(ErrorCode.Success, message: "", claimed.Token) { Rewards = claimed.Rewards, DisplayRewards = claimed.Rewards };
    }

    static Task<ClaimResponse> VerifyPurchase(Payment payment, string itemType)
    {
        var answer = new TaskCompletionSource<ClaimResponse>();
        VLPurchaseRequestManager.Instance.VerifyInAppPurchase(VLSDKManager.PlayerId, VLConstants.ClientGameId, payment.ItemId,
            appliedTo: "", quantity: 1, GameElementCurrencyType.USD, actualCost: "", payment.ProductId,
            receipt: QuorrelsReceipt.Write(payment), answer.SetResult, costId: kPretendStoreCostId, itemType: itemType);
        return answer.Task;
    }

    /// <summary>
    /// Sends a request up to <see cref="kMaxAttempts"/> times, until there is a response. Only for requests that the server executes once,
    /// even if it receives them several times.
    /// </summary>
    async Task<T> KeepTrying<T>(Func<Task<T>> ask, Func<T, ErrorCode> codeOf)
    {
        var answer = await ask();
        // Without a response, the code is UnknownError.
        for (int tries = 1; tries < kMaxAttempts && codeOf(answer) == ErrorCode.UnknownError; tries++)
        {
            await Clock.Delay(kRetryDelay);
            if (mHasEnded) break;
            answer = await ask();
        }
        return answer;
    }

    async Task RequestProductData()
    {
        if (await store.FetchPocketMoney() is { IsSuccess: true, Response: { } money }) await OnInitialized(money);
    }

    async Task OnInitialized(LookReply money)
    {
        var sold = Store.InAppItems.Where(item => item.ProductId.Length > 0).DistinctBy(item => item.ProductId);
        Store.UpdateStoreItems([.. sold.Select(item => new StoreProduct(item.ProductId, item.DefaultPrice, item.CurrentPriceStr, item.DefaultCurrencyType))]);
        onProductsRetrieved();
        await DeliverPaidItems(money.Unclaimed);
    }

    /// <summary>Delivers the items that the player has paid for, but hasn't received.</summary>
    async Task DeliverPaidItems(IEnumerable<Payment> unclaimed)
    {
        foreach (var payment in unclaimed)
        {
            if (mHasEnded) return;
            // The purchase in progress may deliver this very item. If it doesn't, the next visit to the shop does.
            if (IsPurchaseInProgress) continue;
            var claimed = await ProcessPurchase(payment, itemType: "");
            if (claimed is not { IsSuccess: true, Rewards: { } rewards }) continue;
            GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
            Announce(rewards).Forget();
        }
    }

    /// <summary>Waits until a screen is open, then shows which items were delivered. At the start the game is still loading.</summary>
    static async Task Announce(List<Reward> rewards)
    {
        while (UIManager.Instance.IsAlive() && UIManager.Instance.GetTopScreen() is null) await Clock.Delay(kRetryDelay);
        ToastMessageHandler.ShowRewards(rewards);
    }
}
