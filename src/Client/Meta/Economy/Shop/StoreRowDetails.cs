using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>A pack of gold or gems in its niche of the shelf, or a way to get some for nothing.</summary>
public sealed class StoreRowDetails : Component
{
    const string kShop = "Shop_Screen", kClipPlace = "coinstore";
    const float kTilt = 15, kNod = 0.3f, kRest = 0.5f;

    [Field] CustomButtonView m_purchaseBtn = null!;
    [Field] Button mButton = null!;
    [Field] Image m_BG = null!;
    [Field] Image m_icon = null!;
    [Field] Label m_quantityText = null!;
    [Field] Panel m_currencyBtnBG = null!;
    [Field] Image m_currencyIcon = null!;
    [Field] Label m_priceText = null!;
    [Field] Panel m_bonusFlag = null!;
    [Field] Label m_bonusPerecentText = null!;

    StoreTileDetail? tileDetail;
    Action<string> mLeadTo = null!;
    Tween? adWatchAnimSeq;

    StoreItem? StoreItem => tileDetail?.StoreItem.GetStoreItem();

    protected override void OnCreated() => m_purchaseBtn.Init("", AudioClipHandler.ClickPositive, OnTileTapped);
    protected override void OnEnabled() => AdEventCallbacks.OnAdAvailable += OnAdAvailable;

    protected override void OnDisabled()
    {
        AdEventCallbacks.OnAdAvailable -= OnAdAvailable;
        ShowWatchAdAnim(false);
    }

    /// <param name="onRequireOfTabChangeTo">Leads a player who is short of a currency to it; by default into the shop.</param>
    public void InitailizeStoreRow(StoreTileDetail tile, string currency, Action<string>? onRequireOfTabChangeTo = null)
    {
        tileDetail = tile;
        mLeadTo = onRequireOfTabChangeTo ?? (missing => QZPopUpManager.Instance?.ShowStorePopup(missing));
        var item = tile.StoreItem;
        m_BG.Sprite = Content.Get<Sprite>(currency == Gem ? "shop_shelf_gem" : "shop_shelf_gold");
        m_icon.Sprite = Content.Get<Sprite>(item.ItemType == ItemTypes.Referral ? "refer_friend" : item.Image);
        string unit = QZ_UtilityClass.GetRewardDescription(currency, item.PackContentQuantity);
        m_quantityText.Text = $"{item.PackContentQuantity.ToString("N0", CultureInfo.InvariantCulture)} <size=24>{unit}</size>";
        if (StoreItem is { } pack) SetStoreItemDisplay(pack);
        else SetPromoTileDisplay(item);
    }

    void SetStoreItemDisplay(StoreItem pack)
    {
        ShowWatchAdAnim(false);
        m_currencyBtnBG.Style = pack.ItemType == StoreItemType.Gem ? "good" : "primary";
        SetPriceText(pack.CurrentPriceStr, pack.IsInAppPurchase ? "" : pack.DefaultCurrencyType);
        SetBonusOrDiscountPercent(pack.BonusPercent, pack.CurrencyDiscountPercent, pack.TagString);
        EnableButton(true);
    }

    /// <summary>It costs a clip, or brings a friend.</summary>
    void SetPromoTileDisplay(CurrencyStoreItem item)
    {
        bool isClip = item.ItemType == ItemTypes.Ad;
        m_currencyBtnBG.Style = isClip ? "good" : "secondary";
        SetPriceText(isClip ? QZ_UI_Screen_Strings.FREE : ScriptLocalization.Get("INVITE"), isClip ? Ad : "");
        SetBonusOrDiscountPercent(0, 0, "");
        bool isReady = !isClip || AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, item.Id);
        EnableButton(isReady);
        ShowWatchAdAnim(isClip && isReady);
    }

    /// <summary>A clip that can be had nods now and then.</summary>
    void ShowWatchAdAnim(bool isReady)
    {
        adWatchAnimSeq?.Stop();
        adWatchAnimSeq = null;
        m_icon.Node.Angle = isReady ? kTilt : 0;
        if (isReady) adWatchAnimSeq = Tween.Row(m_icon.Node.TurnTo(0, kNod), Tween.Wait(kRest)).Loop(-1, LoopKind.Back);
    }

    /// <param name="currency">Whose coin stands before it; none for dollars.</param>
    void SetPriceText(string text, string currency)
    {
        m_currencyIcon.Node.Active = currency.Length > 0;
        if (currency.Length > 0) m_currencyIcon.Sprite = OfferGoods.CoinOf(currency);
        m_priceText.Text = text;
        m_priceText.Rect.OffsetMin = m_priceText.Rect.OffsetMin with { X = currency.Length > 0 ? 70 : 12 };
    }

    /// <summary>Its own words win over what one saves.</summary>
    void SetBonusOrDiscountPercent(float bonusPercent, float currencyDiscount, string overrideTag)
    {
        string text = overrideTag.Length > 0 ? ScriptLocalization.Get(overrideTag)
            : bonusPercent > 0 ? Percent(bonusPercent, "EXTRA")
            : currencyDiscount > 0 ? Percent(currencyDiscount, "OFF")
            : "";
        m_bonusFlag.Node.Active = text.Length > 0;
        m_bonusFlag.Style = overrideTag.Length > 0 ? "badge" : "badge-discount";
        m_bonusPerecentText.Text = text;
    }

    static string Percent(float value, string word) => string.Create(CultureInfo.InvariantCulture, $"{value}% {ScriptLocalization.Get(word)}");

    void EnableButton(bool value)
    {
        mButton.Interactable = value;
        QZ_UtilityClass.SetGrayScale(!value, Node, includeChildren: true);
    }

    void OnAdAvailable(AdFormatType formatType, string provider, bool value)
    {
        if (formatType == AdFormatType.Video && tileDetail?.StoreItem is { ItemType: ItemTypes.Ad } clip) SetPromoTileDisplay(clip);
    }

    void OnTileTapped()
    {
        if (tileDetail is null || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (tileDetail.IsPromoTile)
        {
            OnPromoTileTapped(tileDetail.StoreItem);
            return;
        }
        if (StoreItem is not { } pack) return;
        ShopCounter.LogInteractionEvent(ShopCounter.BuyingOf(pack), kShop, pack.Name, "Resources");
        if (pack.ItemType == StoreItemType.Gem) PurchaseStoreItem(pack);
        else PurchaseGoldPack(pack);
    }

    static void OnPromoTileTapped(CurrencyStoreItem item)
    {
        if (item.ItemType == ItemTypes.Ad) GoldRequestHandler.Instance.ShowRewardedVideoAd(kClipPlace, "Coin_Store");
        else ReferFriendView.Open(showStore: true);
    }

    /// <summary>Gold costs gems, which are hard to come by: ask once more.</summary>
    void PurchaseGoldPack(StoreItem pack)
    {
        string currency = pack.DefaultCurrencyType;
        int missing = (int)PurchaseManager.Instance.GetCurrencyAmountRequired(currency, Math.Ceiling(pack.DefaultPrice));
        if (missing < 1)
        {
            string question = ScriptLocalization.Format("EXCHANGE_GEM_FOR_GOLD", pack.PackContentQuantity, pack.CurrentPriceStr, Word(currency, 2));
            GemQuestion.Ask(question, () => PurchaseStoreItem(pack), QZ_UI_Screen_Strings.OK_NORMALCASE,
                DefaultAlertInfo.JustClose, QZ_UI_Screen_Strings.CANCEL);
            return;
        }
        ShowInsuffientCurrencyAlert(missing, currency);
    }

    void ShowInsuffientCurrencyAlert(int missing, string currency) =>
        GemQuestion.TellShort(ScriptLocalization.Format("INSUFFICIENT_PURCHSE_MSG", missing, Word(currency, missing)),
            () => mLeadTo(currency), QZ_UI_Screen_Strings.GET, DefaultAlertInfo.JustClose, QZ_UI_Screen_Strings.CANCEL);

    static string Word(string currency, int amount) => QZ_UtilityClass.ToTitleCase(QZ_UtilityClass.GetRewardDescription(currency, amount));

    static void PurchaseStoreItem(StoreItem pack)
    {
        var purse = StoreHUDUI.Instance;
        purse?.Hold();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            itemId = pack.Id,
            itemName = pack.Name,
            currencyTypeUsed = pack.DefaultCurrencyType,
            via = new UIInteractionData(eventLocation: kShop, uiAction: "Click"),
            callback = response =>
            {
                UIManager.Instance.PopLoadingScreen();
                purse?.Release();
                if (response.IsSuccess) ShowPurchaseSuccessPopup(pack);
                else if (response is { PurchaseStatus: PurchaseStatus.Failure, FailureReason: not VLPurchaseFailureReason.UserCancelled })
                    ShowPurchaseFailedPopup(pack);
            },
        });
    }

    /// <summary>The purse still shows what was in it before: the heap is in the dialog until the player takes it.</summary>
    static void ShowPurchaseSuccessPopup(StoreItem pack)
    {
        var changes = QZ_GameEventHandler.Instance();
        if (pack.HasOfferCondition) GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
        changes.OnPlayerStoreItemCustomUpdate?.Invoke(pack.ItemType, PurchaseManager.Instance.GetWalletDetails(pack.ItemType) - pack.PackContentQuantity);
        if (pack.DefaultCurrencyType is Gem or Gold)
            changes.OnPlayerStoreItemsUpdated?.Invoke(true, pack.DefaultCurrencyType, (int)Math.Ceiling(pack.DefaultPrice));
        var purse = StoreHUDUI.Instance?.GetHUDPositionFor(pack.ItemType) ?? Screen.Size;
        string message = ScriptLocalization.Format("PURCHASE_SUCCESS", GetQuantityText(pack));
        QZPopUpManager.Instance?.ShowStorePurchaseSuccessPopup(message, pack.ItemType, QZ_UI_Screen_Strings.OK, new Vector3(purse, 0),
            () => changes.OnPlayerStoreItemsUpdated?.Invoke(false, pack.ItemType, pack.PackContentQuantity), quantity: pack.PackContentQuantity);
    }

    static void ShowPurchaseFailedPopup(StoreItem pack) =>
        QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Format(ErrorMessages.TermFor("PURCHASE_FAILED"), GetQuantityText(pack)));

    static string GetQuantityText(StoreItem pack)
    {
        string unit = QZ_UtilityClass.GetRewardDescription(pack.ItemType, pack.PackContentQuantity);
        return $"{pack.PackContentQuantity.ToString("N0", CultureInfo.InvariantCulture)} {unit}";
    }
}
