namespace Client;

/// <summary>Sells the golden pass and single levels; whoever bought one hears of it when the pass is up to date.</summary>
public sealed class BattlePassPurchaseHandler(IBattlePassManager battlePassManager, IPurchaseUIController purchaseController)
{
    public const string kPass = "bp", kTierSkip = "bpts";

    static readonly UIInteractionData sVia = new(eventLocation: "BattlePass_Screen");

    public void PurchaseBattlePass(string passId, Action<PurchaseResponse>? callback, string currencyTypeUsed) =>
        PurchaseBattlePassItem(passId, kPass, callback, currencyTypeUsed);

    public void PurchaseBattlePassTierSkip(string passId, Action<PurchaseResponse>? callback) => PurchaseBattlePassItem(passId, kTierSkip, callback, "");

    /// <param name="currencyTypeUsed">What it usually costs, if it is empty.</param>
    public void PurchaseBattlePassItem(string passId, GameElement element, Action<PurchaseResponse>? callback, string currencyTypeUsed) =>
        purchaseController.PurchaseItem(new(element)
        {
            currencyTypeUsed = currencyTypeUsed != "" ? currencyTypeUsed : element.DefaultCurrencyType,
            // its popup asks nothing else
            isAsked = element.Type == kTierSkip,
            purchaseCallback = response => OnPassItemPurchased(passId, response, callback).Forget(),
            via = sVia,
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

    /// <summary>Also after a failure: the server may have sold it before the line broke.</summary>
    async Task OnPassItemPurchased(string passId, PurchaseResponse response, Action<PurchaseResponse>? callback)
    {
        if (response.PurchaseStatus != PurchaseStatus.Started)
        {
            // nobody pays a second time while the pass is brought up to date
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
