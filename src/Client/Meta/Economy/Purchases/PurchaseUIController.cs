namespace Client;

/// <summary>Sells items on behalf of screens: asks for confirmation, shows a loading screen and explains a failure.</summary>
sealed class PurchaseUIController : IPurchaseUIController
{
    public void PurchaseItem(PurchaseUIArgs purchaseUIArgs)
    {
        var args = purchaseUIArgs;
        var item = args.item;
        string currency = args.currencyTypeUsed;
        if (!CheckConnection(args)) return;
        if (currency == GameElementCurrencyType.Gold && item is GameElement { GemCurrencyValue: > 0 } element)
        {
            bool isAskedForGems = ShowGemExchangePopup(element, BuyWithGems, Cancel);
            if (isAskedForGems) return;
        }
        // The player has already confirmed the price.
        if (args.isAsked) Buy(args);
        // This asks only if the item costs gems. Otherwise, it buys at once.
        else GemQuestion.Before(item, currency, () => Buy(args), Cancel);

        void BuyWithGems()
        {
            // The connection may have been lost while the player was deciding.
            if (CheckConnection(args)) Buy(args with { currencyTypeUsed = GameElementCurrencyType.Gem });
        }

        void Cancel() => args.purchaseCallback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.UserCancelled, item.Id));
    }

    /// <summary>Whether there is a connection. If not, tells the player and reports the purchase as failed.</summary>
    static bool CheckConnection(PurchaseUIArgs args)
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) return true;
        args.purchaseCallback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, args.item.Id));
        return false;
    }

    static void Buy(PurchaseUIArgs args)
    {
        var item = args.item;
        string currency = args.currencyTypeUsed;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        if (item is OfferPack offer && GameManager.GetInstance().GameOfferManager is { } offers)
            offers.PurchaseOffer(offer, currency, response => OnPurchased(response, args), args.via);
        else PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            item = item,
            itemName = item.Name,
            currencyTypeUsed = currency,
            via = args.via,
            callback = response => OnPurchased(response, args),
        });
    }

    /// <summary>Tells the player why a purchase failed, unless they cancelled it. If they lack gold or gems, offers a way to get some.</summary>
    public static void Explain(PurchaseResponse response, string currency)
    {
        if (response.IsSuccess || response.PurchaseStatus == PurchaseStatus.Started || response.FailureReason == VLPurchaseFailureReason.UserCancelled) return;
        if (response.FailureReason != VLPurchaseFailureReason.InsufficientFunds)
            QZPopUpManager.Instance?.ShowNotice(PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(response.FailureReason));
        else if (currency == GameElementCurrencyType.Gold && response.Shortfall > 0)
            GoldRequestHandler.Instance.ShowLowWalletAlert(response.Shortfall, currency, UIManager.Instance.GetCurrentBaseScreen());
        else InsufficientFundsPopup.Open(currency);
    }

    /// <summary>Offers to pay in gems if the player has too little gold. Returns false if they have enough gold or too few gems.</summary>
    static bool ShowGemExchangePopup(GameElement item, Action yes, Action no)
    {
        var purchases = PurchaseManager.Instance;
        int missing = (int)purchases.GetCurrencyAmountRequired(GameElementCurrencyType.Gold, Math.Ceiling(item.DefaultPrice));
        if (missing < 1 || purchases.GetWalletDetails(GameElementCurrencyType.Gem) < item.GemCurrencyValue) return false;
        PurchaseScript.OfferToPayInGems(missing, item.GemCurrencyValue, yes, no);
        return true;
    }

    static void OnPurchased(PurchaseResponse response, PurchaseUIArgs args)
    {
        // Another purchase is still in progress, and will close the loading screen.
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!response.IsSuccess && args.hasIt?.Invoke() == true)
        {
            // The player has received the item, so only the response was lost.
            var delivered = new ClaimResponse(Api.ErrorCode.Success, message: "", token: response.ItemId);
            response = new(PurchaseStatus.Success, VLPurchaseFailureReason.None, response.ItemId, delivered);
        }
        Explain(response, args.currencyTypeUsed);
        args.purchaseCallback?.Invoke(response with { CurrencyTypeUsed = args.currencyTypeUsed });
    }
}
