using Protocol.Rooms;

namespace Client;

/// <summary>A purchase as the player sees it: he waits, then has the thing or hears why not.</summary>
static class PurchaseFlow
{
    const string kGem = "gem";

    /// <summary>The callback is called exactly once, when the loading popup is gone.</summary>
    /// <param name="hasIt">Asked after a failure: the server may have sold it before the line broke.</param>
    public static void Buy(IPurchaseItem item, string currency, Action<PurchaseResponse>? callback, Func<bool>? hasIt = null)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
        {
            callback?.Invoke(PurchaseResponse.Failed(VLPurchaseFailureReason.PurchasingUnavailable, item.Id));
            return;
        }
        UIManager.Instance.PushLoadingScreen(false, GameMap.NONE, LoadingType.DefaultLoading);
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            item = item,
            itemName = item.Name,
            currencyTypeUsed = currency,
            callback = response => End(response, currency, callback, hasIt),
        });
    }

    /// <summary>Tells the player why nothing was bought, unless he stopped it himself.</summary>
    public static void Explain(PurchaseResponse response, string currency)
    {
        if (response.IsSuccess || response.PurchaseStatus == PurchaseStatus.Started || response.FailureReason == VLPurchaseFailureReason.UserCancelled) return;
        if (response.FailureReason == VLPurchaseFailureReason.InsufficientFunds) ShowInsufficientFundsPopup(currency);
        else QZPopUpManager.Instance?.ShowDefaultAlertDialog(PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(response.FailureReason),
            onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.OK);
    }

    /// <summary>Who is short of gold may earn some on the spot.</summary>
    public static void ShowInsufficientFundsPopup(string currency)
    {
        bool canEarn = currency != kGem && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video);
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(new DefaultAlertInfo
        {
            title = ScriptLocalization.Get(currency == kGem ? "Not Enough Gems!" : "Not Enough Coins!"),
            message = ScriptLocalization.Get(currency == kGem ? "You're out of gems." : "You do not have enough coins to purchase this item."),
            posBtnText = canEarn ? QZ_UI_Screen_Strings.WATCH_AD : QZ_UI_Screen_Strings.OK,
            onClickOfPosBtn = canEarn ? GoldRequestHandler.ShowRewardedVideoAd : () => { },
            showCloseBtn = canEarn,
            onCloseBtnClicked = () => { },
            allowCloseOnBtnTap = true,
            canCloseViaBackButton = true,
        });
    }

    static void End(PurchaseResponse response, string currency, Action<PurchaseResponse>? callback, Func<bool>? hasIt)
    {
        if (response.PurchaseStatus == PurchaseStatus.Started) return;
        UIManager.Instance.PopLoadingScreen();
        if (!response.IsSuccess && hasIt?.Invoke() == true) response = new(PurchaseStatus.Success, VLPurchaseFailureReason.None, response.ItemId, new ClaimResponse(Api.ErrorCode.Success, "", response.ItemId));
        Explain(response, currency);
        callback?.Invoke(response);
    }
}
