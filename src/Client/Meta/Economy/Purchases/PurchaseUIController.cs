namespace Client;

/// <summary>A purchase as the player sees it: he waits, then has the thing or hears why not.</summary>
sealed class PurchaseUIController : IPurchaseUIController
{
    public void PurchaseItem(PurchaseUIArgs purchaseUIArgs)
    {
        var args = purchaseUIArgs;
        var (item, currency) = (args.item, args.currencyTypeUsed);
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
        {
            args.purchaseCallback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, item.Id));
            return;
        }
        if (currency == GameElementCurrencyType.Gold && item is GameElement { GemCurrencyValue: > 0 } element
            && ShowGemExchangePopup(element, WithGems, Cancel)) return;
        if (args.isAsked) Buy(args);
        else GemQuestion.Before(item, currency, () => Buy(args), Cancel);

        void WithGems() => PurchaseItem(args with { currencyTypeUsed = GameElementCurrencyType.Gem, isAsked = true });
        void Cancel() => args.purchaseCallback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.UserCancelled, item.Id));
    }

    static void Buy(PurchaseUIArgs args)
    {
        var (item, currency) = (args.item, args.currencyTypeUsed);
        UIManager.Instance.PushLoadingScreen(isScene: false);
        if (item is OfferPack offer && GameManager.GetInstance().GameOfferManager is { } offers)
            offers.PurchaseOffer(offer, currency, response => End(response, args), args.via);
        else PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            item = item,
            itemName = item.Name,
            currencyTypeUsed = currency,
            via = args.via,
            callback = response => End(response, args),
        });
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
    static bool ShowGemExchangePopup(GameElement item, Action yes, Action no)
    {
        var till = PurchaseManager.Instance;
        int missing = (int)till.GetCurrencyAmountRequired(GameElementCurrencyType.Gold, Math.Ceiling(item.DefaultPrice));
        if (missing < 1 || till.GetWalletDetails(GameElementCurrencyType.Gem) < item.GemCurrencyValue) return false;
        PurchaseScript.OfferToPayInGems(missing, item.GemCurrencyValue, yes, no);
        return true;
    }

    static void End(PurchaseResponse response, PurchaseUIArgs args)
    {
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!response.IsSuccess && args.hasIt?.Invoke() == true)
            response = new(PurchaseStatus.Success, VLPurchaseFailureReason.None,
                response.ItemId, new ClaimResponse(Api.ErrorCode.Success, "", response.ItemId));
        Explain(response, args.currencyTypeUsed);
        args.purchaseCallback?.Invoke(response with { CurrencyTypeUsed = args.currencyTypeUsed });
    }
}
