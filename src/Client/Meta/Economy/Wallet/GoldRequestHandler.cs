using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Called with the result of a purchase, and the item or currency that it was about.</summary>
public delegate void PurchaseCallback(PurchaseStatus status, VLPurchaseFailureReason failureReason, string subject);

/// <summary>Helps players who lack gold to get some: by a match, an ad, an exchange of gems, or in the shop.</summary>
public sealed class GoldRequestHandler
{
    const string m_GamePlayDownloadIconAddress = "play_earn", m_IAPDownloadIconAddress = "gem_gold", m_AdsDownloadIconAddress = "watch_ads";
    const bool kSpent = true, kReceived = false;

    public static GoldRequestHandler Instance => field ??= new GoldRequestHandler();

    static int Gems => PurchaseManager.Instance.GetWalletDetails(Gem);

    /// <summary>Tells the player how much they lack, and offers to exchange gems. If they have too few gems, offers an ad instead, if there is one.</summary>
    public void ShowLowWalletAlert(int amountNeeded, string currencyType, string? via, Action<AlertInfo>? adjust = null)
    {
        var info = GetGoldAlertInfo(amountNeeded, [CoinSource.IAP, CoinSource.Ads], AdPlacementIds.OutOfCoins, prefixTxt: null, via);
        info.HdrText = Format(CURRENCY_NEED_MSG, amountNeeded, QZ_UtilityClass.GetRewardDescription(currencyType, amountNeeded));
        adjust?.Invoke(info);
        QZPopUpManager.Instance?.ShowFreeGoldAlertPopup(info);
    }

    /// <summary>Returns the contents of the alert for players who lack gold, without the header. Also reports the lack of gold to analytics.</summary>
    public AlertInfo GetGoldAlertInfo(int amtRequired, List<CoinSource> sourcesToBeConsidered, string adPlacementId, string? prefixTxt, string? via)
    {
        bool canOfferAds = AdManager.GetInstance().IsAdsEnabled;
        var possibleSources = canOfferAds ? sourcesToBeConsidered : sourcesToBeConsidered.FindAll(possible => possible != CoinSource.Ads);
        var source = GetCoinSource(amtRequired, possibleSources, adPlacementId);
        GameAnalyticsEventTracker.Instance.LogUIScreenEvent("Low_Wallet_Balance", via);
        return new AlertInfo
        {
            Id = (int)source,
            DescText = GetDescTextForCoinSource(amtRequired, source, prefixTxt),
            Btn1Text = GO_TO_STORE,
            Btn2Text = GetButtonActionString(source),
            OnBtn1Clicked = _ => OnGetGoldActionBtnTapped(CoinSource.Store, adPlacementId, amtRequired, via),
            OnBtn2Clicked = _ => OnGetGoldActionBtnTapped(source, adPlacementId, amtRequired, via),
            OnCloseBtnClicked = () => QZPopUpManager.Instance?.HideFreeGoldAlertPopup(),
            SpriteObjectAddress = GetIconObjectAddress(source),
            showWatchAdIcon = source == CoinSource.Ads,
            // Only shown if the alert offers an ad.
            GoldRewardQuantity = GetCoinThatWouldBeRewarded(CoinSource.Ads),
            IsVerticalLayout = false,
            ShowCloseIconButton = true,
            uiLocation = via ?? "",
        };
    }

    public CoinSource GetCoinSource(int amountRequired, List<CoinSource> sourcesToBeConsidered, string placementId)
    {
        bool canExchange = GetStoreItemForExchange(amountRequired)?.CurrentPrice <= Gems;
        if (canExchange && sourcesToBeConsidered.Contains(CoinSource.IAP)) return CoinSource.IAP;
        // Despite its name, this setting doesn't rule out the exchange. It only lets ads be offered even if none is ready.
        bool offersAdsAlways = GameSettingsManager.ConfigDetails.AllowOnlyAdsAsCoinSource;
        bool canOfferAd = offersAdsAlways || AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, placementId);
        if (canOfferAd && sourcesToBeConsidered.Contains(CoinSource.Ads)) return CoinSource.Ads;
        // If there is no other way, the exchange is offered even to players with too few gems.
        return sourcesToBeConsidered.Contains(CoinSource.GamePlay) ? CoinSource.GamePlay : CoinSource.IAP;
    }

    public StoreItem? GetStoreItemForExchange(int amtRequired) => GetStoreItemForExchange(amtRequired, Gems);

    /// <summary>
    /// Returns the pack of gold that covers the amount. If the player has too few gems for it, returns the most expensive pack that they can afford. If they
    /// can't afford any, returns the covering pack nevertheless.
    /// </summary>
    public static StoreItem? GetStoreItemForExchange(int amtRequired, int gems)
    {
        var covering = Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(Gold, amtRequired);
        if (covering != null && covering.CurrentPrice <= gems) return covering;
        // Despite its name, the method returns the most expensive pack that the gems are enough for.
        var affordable = Store.GetInstance().GetLowestPricePack(Gold, gems);
        return affordable ?? covering;
    }

    public string GetDescTextForCoinSource(int amtRequired, CoinSource source, string? prefixTxt)
    {
        if (source == CoinSource.IAP) return GetStoreItemForExchange(amtRequired) is { } pack ? ExchangeQuestion(pack) : "";
        string text = source switch
        {
            CoinSource.GamePlay => ScriptLocalization.Get("Play games to earn more gold."),
            CoinSource.Ads => WATCH_AD_INFO,
            _ => "",
        };
        return prefixTxt is null ? text : $"{prefixTxt} {text}";
    }

    public string GetButtonActionString(CoinSource source) => source switch
    {
        CoinSource.Ads => WATCH_AD,
        CoinSource.IAP => ScriptLocalization.Get("EXCHANGE"),
        CoinSource.Store => GO_TO_STORE,
        _ => QUICK_PLAY,
    };

    public string GetIconObjectAddress(CoinSource source) => source switch
    {
        CoinSource.GamePlay => m_GamePlayDownloadIconAddress,
        CoinSource.Ads => m_AdsDownloadIconAddress,
        CoinSource.IAP => m_IAPDownloadIconAddress,
        _ => "",
    };

    public int GetCoinThatWouldBeRewarded(CoinSource source) => source switch
    {
        CoinSource.IAP => Store.GetStoreItems(Gold).FirstOrDefault()?.PackContentQuantity,
        CoinSource.Ads => CurrencyStoreConfig.GetInstance().GetStoreItemWithType(Gold, Ad)?.PackContentQuantity,
        _ => 0,
    } ?? 0;

    public void OnGetGoldActionBtnTapped(CoinSource source, string placementId, int amountNeeded, string? via)
    {
        switch (source)
        {
            case CoinSource.GamePlay: GoToQuickPlay(); break;
            case CoinSource.Ads: ShowRewardedVideoAd(placementId, via); break;
            case CoinSource.IAP: ExchangeGemForGold(amountNeeded, purchaseCallback: null); break;
            default: InsufficientFundsPopup.GoToShop(Gold); break;
        }
    }

    public void ShowRewardedVideoAd(string placementId, string? via) => AdManager.GetInstance().ShowRewardedVideoAdAfterRegisterRequest(
        new WatchAdRequestArgs { placementId = placementId, uiLocation = via ?? "", callback = OnAdCompletedCallback });

    /// <summary>Called when an ad has ended. Claims the reward, or tells the player why there is none. Does nothing for a skipped ad.</summary>
    public void OnAdCompletedCallback(AdWatchResponse adWatchResponse)
    {
        if (adWatchResponse.adStatus == AdStatus.SKIPPED) return;
        string rewardType = adWatchResponse.GetRewardType();
        int quantity = adWatchResponse.QuantityOf(rewardType);
        if (adWatchResponse.adStatus != AdStatus.SUCCESS || quantity == 0)
        {
            FailedAd.Tell(adWatchResponse.placementId);
            return;
        }
        ClaimAdReward(adWatchResponse, rewardType, quantity);
    }

    /// <summary>Congratulates the player and lets the reward fly into the currency display.</summary>
    public static void ShowRewardEarned(string rewardType, int quantity, string buttonText, Action onTapped)
    {
        // The dialog ignores this position: the reward flies to the dialog's own currency display.
        Vector2 target = StoreHUDUI.Instance?.GetHUDPositionFor(rewardType) ?? Screen.Size * new Vector2(0.8f, 1);
        string message = $"{QZ_UtilityClass.ToTitleCase(CONGRATULATIONS)}!\n{QZ_UtilityClass.GetRewardEarnedMessage(rewardType, quantity)}";
        QZPopUpManager.Instance?.ShowStorePurchaseSuccessPopup(message, rewardType, buttonText, new Vector3(target, 0), onTapped, quantity: quantity);
    }

    public void ClaimAdReward(AdWatchResponse response, string rewardType, int quantity)
    {
        AdManager.GetInstance().ClaimReward(response, OnClaimed);

        void OnClaimed(AdWatchResponse claimed)
        {
            if (claimed.adStatus == AdStatus.SUCCESS) ShowRewardEarned(rewardType, quantity, AWESOME, UpdateCurrencyDisplay);
            else QZPopUpManager.Instance?.ShowNotice(AD_FAILED_MSG);
        }

        void UpdateCurrencyDisplay() => QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(kReceived, rewardType, quantity);
    }

    public void ExchangeGemForGold(int amountNeeded, PurchaseCallback? purchaseCallback)
    {
        if (GetStoreItemForExchange(amountNeeded) is { } pack) Exchange(pack, purchaseCallback);
        else purchaseCallback?.Invoke(PurchaseStatus.Failure, VLPurchaseFailureReason.ProductUnavailable, "");
    }

    public void ShowGemCurrencyExchangePopup(int amountDefaultCurrencyNeeded, PurchaseCallback? purchaseCallback)
    {
        if (Store.GetInstance().GetGameCurrencyStoreItemForRequiredAmount(Gold, amountDefaultCurrencyNeeded) is not { } pack)
        {
            purchaseCallback?.Invoke(PurchaseStatus.Failure, VLPurchaseFailureReason.ProductUnavailable, "");
            return;
        }
        // A loading screen would cover the question.
        UIManager.Instance.PopLoadingScreen();
        // CANCEL is the positive button here. The alert highlights OK nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(ExchangeQuestion(pack), onCloseBtnClicked: Cancel,
            onClickOfPosBtn: Cancel, posBtnText: CANCEL, onClickOfNegBtn: Buy, negBtnText: OK_NORMALCASE);

        void Cancel() => purchaseCallback?.Invoke(PurchaseStatus.Failure, VLPurchaseFailureReason.UserCancelled, pack.Id);
        void Buy() => Exchange(pack, purchaseCallback);
    }

    public void OnGemExchangeSuccessful(StoreItem storeItem)
    {
        var changed = QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated;
        changed?.Invoke(kReceived, Gold, storeItem.PackContentQuantity);
        bool isPaidFromWallet = storeItem.DefaultCurrencyType is Gem or Gold;
        if (isPaidFromWallet) changed?.Invoke(kSpent, storeItem.DefaultCurrencyType, (int)Math.Ceiling(storeItem.DefaultPrice));
    }

    /// <summary>Calls the callback with whether the player can pay the fee.</summary>
    /// <param name="showExchangePopup">True to offer players who can't pay a way to get the missing currency.</param>
    public void CheckFundsForPurchase(GameElementCurrency eventFee, Action<bool>? callback, bool showExchangePopup)
    {
        int missing = (int)PurchaseManager.Instance.GetCurrencyAmountRequired(eventFee.Type, Math.Ceiling(eventFee.Value));
        callback?.Invoke(missing <= 0);
        if (missing <= 0 || !showExchangePopup) return;
        if (eventFee.Type == Gold) ShowLowWalletAlert(missing, Gold, QZGameAnalyticsDataHandler.GetCurrentGameScreenForTracking());
        else InsufficientFundsPopup.Open(eventFee.Type);
    }

    /// <summary>Buys gold with gems. The player has already agreed to the price.</summary>
    void Exchange(StoreItem pack, PurchaseCallback? purchaseCallback)
    {
        QZPopUpManager.PurchaseUIController.PurchaseItem(new PurchaseUIArgs(pack.GameElement ?? (IPurchaseItem)pack)
        {
            currencyTypeUsed = pack.DefaultCurrencyType,
            isAsked = true,
            purchaseCallback = OnPurchased,
        });

        void OnPurchased(PurchaseResponse response)
        {
            if (!response.IsSuccess)
            {
                purchaseCallback?.Invoke(response.PurchaseStatus, response.FailureReason, subject: pack.DefaultCurrencyType);
                return;
            }
            QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
            OnGemExchangeSuccessful(pack);
            // Not every screen has a currency display that would show the gain.
            ToastMessageHandler.Instance?.ShowToastmessage(QZ_UtilityClass.GetRewardEarnedMessage(Gold, pack.PackContentQuantity));
            purchaseCallback?.Invoke(response.PurchaseStatus, response.FailureReason, subject: response.ItemId);
        }
    }

    static void GoToQuickPlay()
    {
        QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = false;
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.CloseScreen(ScreenId.MainEntryScreenId, playAnimation: false);
        RoomEntry.OpenQuickPlay();
    }

    static string ExchangeQuestion(StoreItem pack) => Format(NEED_X_COINS_EXCHANGE_WITH_Y_GEMS, pack.CurrentPriceStr, pack.PackContentQuantity);
    static string Format(string format, object first, object second) => string.Format(CultureInfo.InvariantCulture, format, first, second);
}
