using System.Globalization;

namespace Client;

/// <summary>A purchase as the player sees it: he waits, then has the thing or hears why not.</summary>
static class PurchaseUIController
{
    /// <summary>The callback is called exactly once, when the loading popup is gone.</summary>
    /// <param name="hasIt">Asked after a failure: the server may have sold it before the line broke.</param>
    public static void PurchaseItem(IPurchaseItem item, string currency, Action<PurchaseResponse>? callback, Func<bool>? hasIt = null, string via = "")
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
        {
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, item.Id));
            return;
        }
        if (currency == GameElementCurrencyType.Gold && item is GameElement { GemCurrencyValue: > 0 } element
            && OffersGemExchange(element, WithGems, Cancel)) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        if (item is OfferPack offer && GameManager.GetInstance().GameOfferManager is { } offers)
            offers.PurchaseOffer(offer, currency, response => End(response, currency, callback, hasIt), new UIInteractionData(eventLocation: via));
        else PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            item = item,
            itemName = item.Name,
            currencyTypeUsed = currency,
            callback = response => End(response, currency, callback, hasIt),
        }, via);

        void WithGems() => PurchaseItem(item, GameElementCurrencyType.Gem, callback, hasIt, via);
        void Cancel() => callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.UserCancelled, item.Id));
    }

    /// <summary>Tells the player why nothing was bought, unless he stopped it himself; who lacks gold is shown a way to some.</summary>
    public static void Explain(PurchaseResponse response, string currency)
    {
        if (response.IsSuccess || response.PurchaseStatus == PurchaseStatus.Started || response.FailureReason == VLPurchaseFailureReason.UserCancelled) return;
        if (response.FailureReason != VLPurchaseFailureReason.InsufficientFunds)
            QZPopUpManager.Instance?.ShowNotice(PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(response.FailureReason));
        else if (currency == GameElementCurrencyType.Gold && response.Shortfall > 0)
            GoldRequestHandler.Instance.ShowLowWalletAlert(response.Shortfall, currency, UIManager.Instance.GetCurrentBaseScreen());
        else InsufficientFundsPopup.Open(currency);
    }

    /// <summary>Asks somebody who lacks the gold, but has the gems, whether he pays the thing with these. False if there is nothing to ask.</summary>
    static bool OffersGemExchange(GameElement item, Action yes, Action no)
    {
        var till = PurchaseManager.Instance;
        int missing = (int)till.GetCurrencyAmountRequired(GameElementCurrencyType.Gold, Math.Ceiling(item.DefaultPrice));
        if (missing < 1 || till.GetWalletDetails(GameElementCurrencyType.Gem) < item.GemCurrencyValue) return false;
        string question = QZ_UI_Screen_Strings.NEED_X_MORE_COINS_MSG + QZ_UI_Screen_Strings.USE_X_GEMS_INSTEAD;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(string.Format(CultureInfo.InvariantCulture, question, missing, item.GemCurrencyValue),
            no, yes, QZ_UI_Screen_Strings.OK_NORMALCASE, no, QZ_UI_Screen_Strings.CANCEL);
        return true;
    }

    static void End(PurchaseResponse response, string currency, Action<PurchaseResponse>? callback, Func<bool>? hasIt)
    {
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!response.IsSuccess && hasIt?.Invoke() == true)
            response = new(PurchaseStatus.Success, VLPurchaseFailureReason.None,
                response.ItemId, new ClaimResponse(Api.ErrorCode.Success, "", response.ItemId));
        Explain(response, currency);
        callback?.Invoke(response);
    }
}
