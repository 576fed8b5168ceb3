namespace Client;

/// <summary>Sells the golden pass and single levels. After a purchase, the pass is updated before the callback is called.</summary>
public sealed class BattlePassPurchaseHandler(IBattlePassManager battlePassManager, IPurchaseUIController purchaseController)
{
    public const string kPass = "bp", kTierSkip = "bpts";

    static readonly UIInteractionData sInteraction = new(eventLocation: "BattlePass_Screen");

    public void PurchaseBattlePass(string passId, Action<PurchaseResponse>? callback, string currencyTypeUsed) =>
        PurchaseBattlePassItem(passId, kPass, callback, currencyTypeUsed);

    public void PurchaseBattlePassTierSkip(string passId, Action<PurchaseResponse>? callback) =>
        PurchaseBattlePassItem(passId, kTierSkip, callback, currencyTypeUsed: "");

    /// <param name="currencyTypeUsed">If empty, the default currency of the item is used.</param>
    public void PurchaseBattlePassItem(string passId, GameElement element, Action<PurchaseResponse>? callback, string currencyTypeUsed) =>
        purchaseController.PurchaseItem(new(element)
        {
            currencyTypeUsed = currencyTypeUsed != "" ? currencyTypeUsed : element.DefaultCurrencyType,
            // The popup for skipping a level has already asked the player to confirm.
            isAsked = element.Type == kTierSkip,
            purchaseCallback = response => OnPassItemPurchased(passId, response, callback).Forget(),
            via = sInteraction,
        });

    public void PurchaseBattlePassItem(string passId, OfferPack offer, Action<PurchaseResponse>? callback, string currencyTypeUsed, UIInteractionData via)
    {
        if (GameManager.GetInstance().GameOfferManager is not { } offers || !offer.Packages.Any(package => package.Currency == currencyTypeUsed))
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, offer.Id));
        else offers.PurchaseOffer(offer, currencyTypeUsed, response => OnPassItemPurchased(passId, response, callback).Forget(), via);
    }

    void PurchaseBattlePassItem(string passId, string type, Action<PurchaseResponse>? callback, string currencyTypeUsed)
    {
        if (GameElementManager.GetGameElementByType(type) is { } element) PurchaseBattlePassItem(passId, element, callback, currencyTypeUsed);
        else callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.ProductUnavailable, type));
    }

    /// <summary>Updates the pass, also after a failure: the server may have sold the item before the connection broke.</summary>
    async Task OnPassItemPurchased(string passId, PurchaseResponse response, Action<PurchaseResponse>? callback)
    {
        // Started means that this purchase was refused, since another one is in progress.
        if (response.PurchaseStatus != PurchaseStatus.Started)
        {
            // The loading screen prevents a second purchase while the pass is being updated.
            if (response.IsSuccess) UIManager.Instance.PushLoadingScreen(isScene: false);
            try
            {
                await battlePassManager.FetchBattlePass(passId);
                await battlePassManager.RefreshBattlePassRewards();
            }
            finally
            {
                if (response.IsSuccess) UIManager.Instance.PopLoadingScreen();
            }
        }
        callback?.Invoke(response);
    }
}
