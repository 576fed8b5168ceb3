using System.Globalization;
using static Client.GameElementCurrencyType;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Buys an item if the player can pay for it. Otherwise offers another way to pay, if there is one.</summary>
public sealed class PurchaseScript : Component
{
    static PurchaseManager Purchases => PurchaseManager.Instance;

    /// <param name="purchaseCallback">Its last argument is the currency in which the player has paid or was asked to pay.</param>
    public void CheckAndPurchasePart(GameElement item, string itemName, PurchaseCallback purchaseCallback, string via = "")
    {
        string currency = item.DefaultCurrencyType;
        int shortfall = item.IsInAppPurchase ? 0 : (int)Purchases.GetCurrencyAmountRequired(currency, Math.Ceiling(item.DefaultPrice));
        if (shortfall < 1)
        {
            PurchasePart(item.Id, itemName, currency, WithCurrency(currency, purchaseCallback), via);
            return;
        }
        if (currency == Gold && HasEnoughGemForGold(shortfall))
        {
            UIManager.Instance.PopLoadingScreen();
            ShowGoldAlert(shortfall, Gold);
            // The alert only exchanges gems for gold. Afterwards the player has to buy the item again.
            purchaseCallback(PurchaseStatus.Cancelled, VLPurchaseFailureReason.UserCancelled, Gold);
            return;
        }
        bool costsGems = currency == Gem;
        bool hasGemPrice = item.GemCurrencyValue > 0;
        bool lacksGems = hasGemPrice && Purchases.GetWalletDetails(Gem) < item.GemCurrencyValue;
        // An item that costs gems can't be paid for in another way.
        if (costsGems || lacksGems)
            purchaseCallback(PurchaseStatus.Failure, VLPurchaseFailureReason.InsufficientFunds, currency);
        else if (hasGemPrice) ShowGemExchangePopup(shortfall, item.GemCurrencyValue, item, purchaseCallback);
        else ShowDefaultCurrencyExchangePopup(shortfall, item, purchaseCallback);
    }

    /// <param name="purchaseCallback">Its last argument is the item's id.</param>
    public void PurchasePart(string itemId, string itemName, string currencyTypeUsed, PurchaseCallback purchaseCallback, string via = "") =>
        Purchases.Purchase(new PurchaseRequestArgs
        {
            itemId = itemId,
            itemName = itemName,
            currencyTypeUsed = currencyTypeUsed,
            callback = response => purchaseCallback(response.PurchaseStatus, response.FailureReason, itemId),
        }, via);

    /// <param name="purchaseCallback">Its last argument is the currency.</param>
    public void PurchasePart(GameElement item, string currencyTypeUsed, PurchaseCallback purchaseCallback, UIInteractionData? via = null) =>
        PurchasePart(item.Id, item.Name, currencyTypeUsed, WithCurrency(currencyTypeUsed, purchaseCallback), via?.eventLocation ?? "");

    public bool HasEnoughGemForGold(int amount) =>
        Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(Gold, amount)?.CurrentPrice <= Purchases.GetWalletDetails(Gem);

    public void ShowGemExchangePopup(int numCoinsNeeded, int numGemsToExchange, GameElement partInfo, PurchaseCallback purchaseCallback) =>
        OfferToPayInGems(numCoinsNeeded, numGemsToExchange, () => PurchasePart(partInfo, Gem, purchaseCallback), Refusal(Gem, purchaseCallback));

    internal static void OfferToPayInGems(int coinsMissing, int gems, Action yes, Action no) =>
        Ask(string.Format(CultureInfo.InvariantCulture, NEED_X_MORE_COINS_MSG + USE_X_GEMS_INSTEAD, coinsMissing, gems), yes, no);

    /// <summary>Offers to buy a pack with the missing amount first, and then buys the item itself.</summary>
    public void ShowDefaultCurrencyExchangePopup(int amountDefaultCurrencyNeeded, GameElement gameElement, PurchaseCallback purchaseCallback)
    {
        string currency = gameElement.DefaultCurrencyType;
        if (Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(currency, amountDefaultCurrencyNeeded) is not { } pack)
        {
            UIManager.Instance.PopLoadingScreen();
            purchaseCallback(PurchaseStatus.Failure, VLPurchaseFailureReason.ProductUnavailable, currency);
            return;
        }
        string word = currency == Gem ? "gem" : "coin";
        string neededUnit = amountDefaultCurrencyNeeded == 1 ? word : word + "s";
        bool costsGems = currency != Gem && !pack.IsInAppPurchase;
        string question = string.Format(CultureInfo.InvariantCulture, INSUFFICIENT_PURCHSE_MSG + BUY_X_COINS_FOR_Y_GEMS,
            amountDefaultCurrencyNeeded, ScriptLocalization.Get(neededUnit),
            pack.PackContentQuantity, ScriptLocalization.Get(word + "s"),
            pack.CurrentPriceStr, costsGems ? ScriptLocalization.Get("gems") : "");
        Ask(question, BuyPack, Refusal(currency, purchaseCallback));

        void BuyPack() => QZPopUpManager.PurchaseUIController.PurchaseItem(new PurchaseUIArgs(pack.GameElement ?? (IPurchaseItem)pack)
        {
            currencyTypeUsed = pack.DefaultCurrencyType,
            isAsked = true, // the player has just agreed to the price
            purchaseCallback = OnPackBought,
        });

        void OnPackBought(PurchaseResponse response)
        {
            if (response.IsSuccess) PurchasePart(gameElement, currency, purchaseCallback);
            else purchaseCallback(PurchaseStatus.Failure, response.FailureReason, currency);
        }
    }

    public void ShowGoldAlert(int amountNeeded, string currencyType, string uiLocation = "", string uiName = "") =>
        GoldRequestHandler.Instance.ShowLowWalletAlert(amountNeeded, currencyType,
            via: "Customize_Store", info =>
            {
                info.uiName = uiName;
                info.uiLocation = uiLocation;
            });

    public void ShowInsufficientFundsPopup(string currencyType, string uiLocation = "", string uiName = "") =>
        InsufficientFundsPopup.Open(currencyType, uiLocation, uiName);

    /// <summary>Returns a callback that passes on the result of a purchase, with the currency in place of the item's id.</summary>
    static PurchaseCallback WithCurrency(string currency, PurchaseCallback purchaseCallback) =>
        (status, reason, _) => purchaseCallback(status, reason, currency);

    /// <summary>Reports that the player has declined an offer. Callers get this as a failure, not as <see cref="PurchaseStatus.Cancelled"/>.</summary>
    static Action Refusal(string currency, PurchaseCallback purchaseCallback) =>
        () => purchaseCallback(PurchaseStatus.Failure, VLPurchaseFailureReason.UserCancelled, currency);

    /// <summary>Closes the loading screen and asks the player a question. Going back counts as a no.</summary>
    static void Ask(string question, Action yes, Action no)
    {
        UIManager.Instance.PopLoadingScreen();
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(question, onCloseBtnClicked: no,
            onClickOfPosBtn: yes, posBtnText: OK_NORMALCASE, onClickOfNegBtn: no, negBtnText: CANCEL);
    }
}
