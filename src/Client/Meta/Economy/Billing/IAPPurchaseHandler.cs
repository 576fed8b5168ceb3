using System.Globalization;
using Api;

namespace Client;

/// <summary>
/// Sells for pocket money. The pretend store takes it and gives a token, for which the server hands out the goods. What was paid
/// and has not arrived, because the line broke or the game was closed, arrives at the next start or visit to the shop.
/// </summary>
public sealed class IAPPurchaseHandler(OnPurchaseDel onPurchaseSuccesful, OnPurchaseFailDel onPurchaseFail, OnProductsRetrievedDel onProductsRetrieved)
    : IPurchaseHandler, IDisposable
{
    const int kTries = 4;
    const float kTriesAgainAfter = 0.7f;
    const string kRealMoney = "1";

    readonly PretendStoreClient store = new(VLSDKManager.Instance.SDK.GetGRPCChannel());
    Task? mInit;
    bool mHasEnded;

    public bool IsPurchaseInProgress { get; private set; }

    /// <summary>What is still owed is asked for at the next start.</summary>
    public void Dispose() => mHasEnded = true;

    /// <summary>Asks the store for its prices and for what it still owes the player.</summary>
    public Task Init() => mInit is null or { IsCompleted: true } ? mInit = RequestProductData() : mInit;

    public PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed) => PurchaseCheckStatus.CanPurchase;

    /// <summary>The request's item is the store's entry, its item id what the player gets.</summary>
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
            if (await store.Look() is not { IsSuccess: true, Response: { } money })
                response = PurchaseResponse.Failed(VLPurchaseFailureReason.ProductUnavailable, entry.Id,
                    new ClaimResponse(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE, entry.ProductId));
            // he has paid for it before, and only the goods are missing
            else if (money.Unclaimed.FirstOrDefault(owed => owed.ProductId == entry.ProductId && owed.ItemId == args.itemId) is { } payment)
                response = OnVerificationDone(await ProcessPurchase(payment, args.itemType), entry);
            else
                response = await PretendStoreSheet.Ask(PretendSale.Of(entry, args.itemId, money, () => PayAndFetch(args, entry)));
        }
        finally
        {
            IsPurchaseInProgress = false;
        }
        // the game was closed at the counter
        if (!UIManager.Instance.IsAlive()) return;
        if (response.IsSuccess) onPurchaseSuccesful(entry, args.via, response.ItemResponse?.Rewards);
        // what was not for sale was never bought
        else if (response.FailureReason != VLPurchaseFailureReason.ProductUnavailable) onPurchaseFail(entry.ProductId, "", response.FailureReason, entry);
        args.callback?.Invoke(response);
    }

    async Task<PurchaseResponse> PayAndFetch(PurchaseRequestArgs args, StoreItem entry)
    {
        string orderId = Guid.NewGuid().ToString("N", CultureInfo.InvariantCulture);
        var paid = await Insist(() => store.Pay(orderId, entry.ProductId, args.itemId), answer => answer.Status);
        return paid is { IsSuccess: true, Response: { } payment }
            ? OnVerificationDone(await ProcessPurchase(payment, args.itemType), entry)
            : OnPurchaseFailed(paid.Status, entry);
    }

    /// <summary>The store did not take the money.</summary>
    static PurchaseResponse OnPurchaseFailed(ErrorCode code, StoreItem entry) => PurchaseResponse.Failed(code switch
    {
        ErrorCode.PurchaseMakePurchaseInsufficientCurrency => VLPurchaseFailureReason.PaymentDeclined,
        ErrorCode.PurchaseMakePurchaseRewardNotAvailable => VLPurchaseFailureReason.ProductUnavailable,
        _ => VLPurchaseFailureReason.Unknown,
    }, entry.Id, new ClaimResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE, entry.ProductId));

    static PurchaseResponse OnVerificationDone(ClaimResponse claimed, StoreItem entry) => claimed.IsSuccess
        ? new(PurchaseStatus.Success, VLPurchaseFailureReason.None, entry.Id, claimed)
        : PurchaseResponse.Failed(VLPurchaseFailureReason.VerificationFailed, entry.Id, claimed);

    /// <summary>Exchanges a payment for its goods. Were they handed out already and only the answer was lost, that is a success too.</summary>
    async Task<ClaimResponse> ProcessPurchase(Payment payment, string itemType)
    {
        var claimed = await Insist(() => VerifyPurchase(payment, itemType), answer => answer.Status.Code);
        if (claimed.Status.Code != ErrorCode.PurchaseMakePurchaseAlreadyConsumed) return claimed;
        var record = new TaskCompletionSource();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, _ => record.SetResult());
        await record.Task;
        return new ClaimResponse(ErrorCode.Success, "", claimed.Token) { Rewards = claimed.Rewards, DisplayRewards = claimed.Rewards };
    }

    static Task<ClaimResponse> VerifyPurchase(Payment payment, string itemType)
    {
        var answer = new TaskCompletionSource<ClaimResponse>();
        VLPurchaseRequestManager.Instance.VerifyInAppPurchase(VLSDKManager.PlayerId, VLConstants.ClientGameId, payment.ItemId,
            appliedTo: "", quantity: 1, GameElementCurrencyType.USD, actualCost: "", payment.ProductId,
            receipt: QuorrelsReceipt.Write(payment), answer.SetResult, costId: kRealMoney, itemType: itemType);
        return answer.Task;
    }

    /// <summary>Asks again when there was no answer; whoever asks makes sure that it counts once.</summary>
    async Task<T> Insist<T>(Func<Task<T>> ask, Func<T, ErrorCode> codeOf)
    {
        var answer = await ask();
        for (int tries = 1; tries < kTries && codeOf(answer) == ErrorCode.UnknownError; tries++)
        {
            await Clock.Delay(kTriesAgainAfter);
            if (mHasEnded) break;
            answer = await ask();
        }
        return answer;
    }

    async Task RequestProductData()
    {
        if (await store.Look() is { IsSuccess: true, Response: { } money }) await OnInitialized(money);
    }

    async Task OnInitialized(LookReply money)
    {
        var sold = Store.InAppItems.Where(item => item.ProductId.Length > 0).DistinctBy(item => item.ProductId);
        Store.UpdateStoreItems([.. sold.Select(item => new StoreProduct(item.ProductId, item.DefaultPrice, item.CurrentPriceStr, item.DefaultCurrencyType))]);
        onProductsRetrieved();
        foreach (var payment in money.Unclaimed)
        {
            if (mHasEnded) return;
            // the purchase under way fetches its own
            if (IsPurchaseInProgress || await ProcessPurchase(payment, "") is not { IsSuccess: true, Rewards: { } rewards }) continue;
            GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
            Announce(rewards).Forget();
        }
    }

    /// <summary>Not before there is somebody to read it: at the start the game still loads.</summary>
    static async Task Announce(List<Reward> rewards)
    {
        while (UIManager.Instance.IsAlive() && UIManager.Instance.GetTopScreen() is null) await Clock.Delay(kTriesAgainAfter);
        ToastMessageHandler.Tell(rewards);
    }
}
