/*
 * Fills one shelf tile and carries out its tap. InitailizeStoreRow has to run first: it stores the
 * tile, and whether SoldPack finds a pack then decides between a price display and a promo
 * display. A tap on a promo tile leads to an ad or the referral view. A gem pack goes straight to
 * PurchaseStoreItem, while a gold pack first passes a balance check and a confirmation. While
 * enabled, the tile also listens for ads and redraws itself if it is an ad tile.
 */
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>A tile on a shelf of the shop: a pack of gold or gems, or a way to get some for free.</summary>
public sealed class StoreRowDetails : Component
{
    const string kShop = "Shop_Screen", kAdPlacement = "coinstore";
    const float kTiltAngle = 15, kTiltTime = 0.3f, kTiltPause = 0.5f, kPriceMargin = 12, kPriceMarginWithIcon = 70;

    /// <summary>Whether an amount was spent or received, for <see cref="QZ_GameEventHandler.OnPlayerStoreItemsUpdated"/>.</summary>
    const bool kSpent = true, kReceived = false;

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

    /// <summary>
    /// Null until InitailizeStoreRow has run. The ad event and taps can come earlier, so both
    /// handlers check for null.
    /// </summary>
    StoreTileDetail? tileDetail;
    Action<string> mShowCurrency = null!;
    /// <summary>
    /// Loops without end, so it is replaced or stopped only through ShowWatchAdAnim, which keeps
    /// this reference in step.
    /// </summary>
    Tween? adWatchAnimSeq;

    /// <summary>
    /// Looked up again on each access, so callers take the pack into a local once and work with
    /// that.
    /// </summary>
    StoreItem? SoldPack => tileDetail?.StoreItem.GetStoreItem();

    protected override void OnCreated() => m_purchaseBtn.Init(text: "", AudioClipHandler.ClickPositive, OnTileTapped);
    protected override void OnEnabled() => AdEventCallbacks.OnAdAvailable += OnAdAvailable;

    protected override void OnDisabled()
    {
        // Undoes OnEnabled. The event is static and would otherwise go on calling a disabled tile.
        AdEventCallbacks.OnAdAvailable -= OnAdAvailable;
        ShowWatchAdAnim(isShown: false);
    }

    /// <param name="onRequireOfTabChangeTo">Called with a currency that the player lacks, to show where it is sold. By default opens the shop.</param>
    public void InitailizeStoreRow(StoreTileDetail tile, string currency, Action<string>? onRequireOfTabChangeTo = null)
    {
        // Has to be stored before SoldPack is read below, which looks the pack up through it.
        tileDetail = tile;
        mShowCurrency = onRequireOfTabChangeTo ?? (missing => QZPopUpManager.Instance?.ShowStorePopup(missing));
        var item = tile.StoreItem;
        m_BG.Sprite = Content.Get<Sprite>(currency == Gem ? "shop_shelf_gem" : "shop_shelf_gold");
        m_icon.Sprite = Content.Get<Sprite>(item.ItemType == ItemTypes.Referral ? "refer_friend" : item.Image);
        string unit = QZ_UtilityClass.GetRewardDescription(currency, item.PackContentQuantity);
        m_quantityText.Text = $"{item.PackContentQuantity.ToString("N0", CultureInfo.InvariantCulture)} <size=24>{unit}</size>";
        if (SoldPack is { } pack) SetStoreItemDisplay(pack);
        else SetPromoTileDisplay(item);
    }

    void SetStoreItemDisplay(StoreItem pack)
    {
        // The same tile can be filled again, and a tilt left from an ad would go on under the
        // pack's icon.
        ShowWatchAdAnim(isShown: false);
        m_currencyBtnBG.Style = pack.ItemType == StoreItemType.Gem ? "good" : "primary";
        // Real money passes an empty currency, which hides the coin icon.
        SetPriceText(pack.CurrentPriceStr, pack.IsInAppPurchase ? "" : pack.DefaultCurrencyType);
        SetBonusOrDiscountPercent(pack.BonusPercent, pack.CurrencyDiscountPercent, pack.TagString);
        EnableButton(true);
    }

    /// <summary>Shows a tile that gives gold for watching an ad or gems for inviting a friend.</summary>
    void SetPromoTileDisplay(CurrencyStoreItem item)
    {
        bool isAd = item.ItemType == ItemTypes.Ad;
        m_currencyBtnBG.Style = isAd ? "good" : "secondary";
        if (isAd) SetPriceText(QZ_UI_Screen_Strings.FREE, Ad);
        else SetPriceText(ScriptLocalization.Get("INVITE"), "");
        SetBonusOrDiscountPercent(bonusPercent: 0, currencyDiscount: 0, overrideTag: "");
        // An invitation needs no preparation, while an ad tile stays grey and untappable until a
        // video is available for its item id.
        bool isReady = !isAd || AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, item.Id);
        EnableButton(isReady);
        ShowWatchAdAnim(isShown: isAd && isReady);
    }

    /// <summary>Starts or stops the tilting of the icon, which shows that an ad is ready.</summary>
    void ShowWatchAdAnim(bool isShown)
    {
        // Stops the previous loop first, since this runs on each redraw and two loops would turn
        // the same icon.
        adWatchAnimSeq?.Stop();
        adWatchAnimSeq = null;
        // The tween turns the icon to 0, so it has to start tilted. When the animation ends, this
        // sets the icon upright, wherever the loop was stopped.
        m_icon.Node.Angle = isShown ? kTiltAngle : 0;
        if (isShown) adWatchAnimSeq = Tween.Row(m_icon.Node.TurnTo(0, kTiltTime), Tween.Wait(kTiltPause)).Loop(times: -1, LoopKind.Back);
    }

    /// <param name="currency">The currency whose icon is shown; empty for no icon, as with real money.</param>
    void SetPriceText(string text, string currency)
    {
        bool hasIcon = currency.Length > 0;
        m_currencyIcon.Node.Active = hasIcon;
        if (hasIcon) m_currencyIcon.Sprite = OfferGoods.CoinOf(currency);
        m_priceText.Text = text;
        // Changes only X: the text starts at 70 to clear the icon, or at 12 without one.
        m_priceText.Rect.OffsetMin = m_priceText.Rect.OffsetMin with { X = hasIcon ? kPriceMarginWithIcon : kPriceMargin };
    }

    /// <summary>Shows the pack's own label, or else its bonus or discount.</summary>
    void SetBonusOrDiscountPercent(float bonusPercent, float currencyDiscount, string overrideTag)
    {
        // The first match wins: a bonus of 20 and a discount of 10 without a tag show only "20%"
        // with the translated EXTRA.
        string text = "";
        if (overrideTag.Length > 0) text = ScriptLocalization.Get(overrideTag);
        else if (bonusPercent > 0) text = Percent(bonusPercent, "EXTRA");
        else if (currencyDiscount > 0) text = Percent(currencyDiscount, "OFF");
        // With no tag, bonus or discount the text stays empty and the flag disappears, which promo
        // tiles rely on.
        m_bonusFlag.Node.Active = text.Length > 0;
        m_bonusFlag.Style = overrideTag.Length > 0 ? "badge" : "badge-discount";
        m_bonusPerecentText.Text = text;
    }

    /// <summary>
    /// The invariant culture keeps the decimal point in every language, as in "12.5%".
    /// </summary>
    static string Percent(float value, string word) => string.Create(CultureInfo.InvariantCulture, $"{value}% {ScriptLocalization.Get(word)}");

    void EnableButton(bool value)
    {
        mButton.Interactable = value;
        QZ_UtilityClass.SetGrayScale(!value, Node, includeChildren: true);
    }

    void OnAdAvailable(AdFormatType formatType, string provider, bool value)
    {
        // The reported value isn't used: SetPromoTileDisplay asks the ad manager again, since the
        // event doesn't name this tile's item.
        if (formatType == AdFormatType.Video && tileDetail?.StoreItem is { ItemType: ItemTypes.Ad } adTile) SetPromoTileDisplay(adTile);
    }

    void OnTileTapped()
    {
        if (tileDetail is null || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (tileDetail.IsPromoTile)
        {
            OnPromoTileTapped(tileDetail.StoreItem);
            return;
        }
        // Without a pack the tap ends here, before anything is logged or bought.
        if (SoldPack is not { } pack) return;
        ShopCounter.LogInteractionEvent(ShopCounter.PurchaseActionFor(pack), kShop, pack.Name, "Resources");
        if (pack.ItemType == StoreItemType.Gem) PurchaseStoreItem(pack);
        else PurchaseGoldPack(pack);
    }

    static void OnPromoTileTapped(CurrencyStoreItem item)
    {
        if (item.ItemType == ItemTypes.Ad) GoldRequestHandler.Instance.ShowRewardedVideoAd(kAdPlacement, "Coin_Store");
        else ReferFriendView.Open(showStore: true);
    }

    /// <summary>Asks the player to confirm the exchange of gems for gold, or tells them that they have too few gems.</summary>
    void PurchaseGoldPack(StoreItem pack)
    {
        string currency = pack.DefaultCurrencyType;
        // Rounds the price up to whole units, as the spending report after the purchase does: a
        // price of 9.5 counts as 10. A result of 0 or less means that the balance suffices.
        int missing = (int)PurchaseManager.Instance.GetCurrencyAmountRequired(currency, Math.Ceiling(pack.DefaultPrice));
        if (missing > 0)
        {
            ShowInsuffientCurrencyAlert(missing, currency);
            return;
        }
        // The plural, since every pack costs several gems.
        string gems = Word(currency, amount: 2);
        string question = ScriptLocalization.Format("EXCHANGE_GEM_FOR_GOLD", pack.PackContentQuantity, pack.CurrentPriceStr, gems);
        // The purchase starts only in the confirming callback; cancelling just closes the
        // question.
        GemQuestion.Ask(question, () => PurchaseStoreItem(pack), QZ_UI_Screen_Strings.OK_NORMALCASE, DefaultAlertInfo.JustClose, QZ_UI_Screen_Strings.CANCEL);
    }

    /// <summary>
    /// The GET button passes the lacking currency to mShowCurrency, which switches the tab or opens
    /// the shop, depending on what InitailizeStoreRow received.
    /// </summary>
    void ShowInsuffientCurrencyAlert(int missing, string currency) =>
        GemQuestion.TellTooFewGems(ScriptLocalization.Format("INSUFFICIENT_PURCHSE_MSG", missing, Word(currency, missing)),
            () => mShowCurrency(currency), QZ_UI_Screen_Strings.GET, DefaultAlertInfo.JustClose, QZ_UI_Screen_Strings.CANCEL);

    static string Word(string currency, int amount) => QZ_UtilityClass.ToTitleCase(QZ_UtilityClass.GetRewardDescription(currency, amount));

    static void PurchaseStoreItem(StoreItem pack)
    {
        // Kept in a local, so that the callback releases the same display that was held, even if
        // Instance has changed by then.
        var currencyDisplay = StoreHUDUI.Instance;
        currencyDisplay?.Hold();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            itemId = pack.Id,
            itemName = pack.Name,
            currencyTypeUsed = pack.DefaultCurrencyType,
            via = new UIInteractionData(eventLocation: kShop, uiAction: "Click"),
            callback = response =>
            {
                // Loading screen and hold are undone before the result is examined, so that each
                // outcome clears them. A purchase that the user cancelled then ends without a
                // message.
                UIManager.Instance.PopLoadingScreen();
                currencyDisplay?.Release();
                if (response.IsSuccess) ShowPurchaseSuccessPopup(pack);
                else if (response is { PurchaseStatus: PurchaseStatus.Failure, FailureReason: not VLPurchaseFailureReason.UserCancelled })
                    ShowPurchaseFailedPopup(pack);
            },
        });
    }

    /// <summary>Shows what was bought. The currency display doesn't include it until the player collects it in the dialog.</summary>
    static void ShowPurchaseSuccessPopup(StoreItem pack)
    {
        var events = QZ_GameEventHandler.Instance();
        if (pack.HasOfferCondition) GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
        // Counts on the wallet already including the pack. With 1,500 gold after buying 500, the
        // display is set to 1,000, and the dialog's callback below reports the other 500.
        int balanceBefore = PurchaseManager.Instance.GetWalletDetails(pack.ItemType) - pack.PackContentQuantity;
        events.OnPlayerStoreItemCustomUpdate?.Invoke(pack.ItemType, balanceBefore);
        // Reports spending only for gems or gold, since a real-money price takes nothing from the
        // wallet.
        if (pack.DefaultCurrencyType is Gem or Gold)
            events.OnPlayerStoreItemsUpdated?.Invoke(kSpent, pack.DefaultCurrencyType, (int)Math.Ceiling(pack.DefaultPrice));
        // The dialog ignores this position: the gold or gems fly to the dialog's own currency display.
        var target = StoreHUDUI.Instance?.GetHUDPositionFor(pack.ItemType) ?? Screen.Size;
        string message = ScriptLocalization.Format("PURCHASE_SUCCESS", GetQuantityText(pack));
        QZPopUpManager.Instance?.ShowStorePurchaseSuccessPopup(message, pack.ItemType, QZ_UI_Screen_Strings.OK, new Vector3(target, 0),
            () => events.OnPlayerStoreItemsUpdated?.Invoke(kReceived, pack.ItemType, pack.PackContentQuantity), quantity: pack.PackContentQuantity);
    }

    static void ShowPurchaseFailedPopup(StoreItem pack) =>
        QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Format(ErrorMessages.TermFor("PURCHASE_FAILED"), GetQuantityText(pack)));

    /// <summary>
    /// Groups the digits the same way in every language, so 1500 becomes "1,500" followed by the
    /// unit.
    /// </summary>
    static string GetQuantityText(StoreItem pack)
    {
        string unit = QZ_UtilityClass.GetRewardDescription(pack.ItemType, pack.PackContentQuantity);
        return $"{pack.PackContentQuantity.ToString("N0", CultureInfo.InvariantCulture)} {unit}";
    }
}
