using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>Popup that sells a crate or an offer.</summary>
public sealed class OfferPopup : PopUp
{
    const float kCaptionHeight = 30, kScaleBelowCaption = 0.85f;
    const string kUiName = "Offer_Popup";

    [Field] OfferWindow mWindow = null!;
    [Field] OfferContents m_offer = null!;
    [Field] CrateContents m_crate = null!;
    [Field] HeapContents m_gemOffer = null!;
    [Field] DropChances m_infoPanel = null!;
    [Field] Panel mRibbon = null!;
    [Field] Label m_offerName = null!;
    [Field] Image m_valueImage = null!;
    [Field] Label m_valueTxt = null!;
    [Field] Node m_Recommended = null!;
    [Field] Node mClock = null!;
    [Field] EventCountDownTimer countdownTimer = null!;
    [Field] Button m_purchaseOfferButton = null!;
    [Field] CustomButtonView mBuy = null!;
    [Field] AmountView mPrice = null!;
    [Field] Node mDeed = null!;
    [Field] CrateDiscountSign m_crateDiscount = null!;
    [Field] CustomButtonView m_infoBtn = null!;
    [Field] Button m_closeBtn = null!;

    OfferPopupArgs mArgs = null!;
    CrateData? mCrateData;
    OfferPack mPack;
    bool mIsBuying;

    static GameManager Game => GameManager.GetInstance();

    public static void Open(OfferPopupArgs args) => UIManager.Instance.QueuePush(ScreenId.OfferPopup, new() { ["args"] = args });

    public static void Open(OfferPack pack, string location, string action, string type = kUiName) =>
        Open(new OfferPopupArgs(pack.Id, pack.PackCustomData?.Rarity ?? "") { Location = location, Action = action, Type = type });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Close;
        mBuy.Init(text: "", AudioClipHandler.ClickBuy, Buy);
        m_infoBtn.Init(text: "", "Card_Flip", m_infoPanel.Toggle);
        // When the time is up, a crate's discount has ended, or the offer may be over.
        countdownTimer.Ended = () =>
        {
            if (mCrateData != null) ShowCrate(mCrateData);
            else if (IsOver && mPack.PackCustomData is { } look) ShowPrice(mPack, look);
        };
    }

    public override void OnPush(Data data)
    {
        mArgs = data.Get<OfferPopupArgs>("args")!;
        QZ_SoundManager.Instance.PlayAudioClip("Offer_Popup");
        PushFinished();
        InitializeScreen();
    }

    public override void OnPop() => PopFinished();

    public override bool HoldsNotifications => true;

    protected override void OnEnabled() => PurchaseManager.OnProductsRetrieved += OnProductsRetrieved;
    protected override void OnDisabled() => PurchaseManager.OnProductsRetrieved -= OnProductsRetrieved;

    /// <summary>True if the price is known. The price of an offer for real money is unknown until the store has sent its products.</summary>
    bool HasPrice => !mPack.IsInAppPurchase || mPack.HasOfferIAPProduct(mPack.DefaultCurrencyType);

    bool IsOver => mPack is { Exists: true, IsExpired: true };

    void OnProductsRetrieved()
    {
        if (!mIsBuying && mPack is { IsInAppPurchase: true, PackCustomData: { } look }) ShowPrice(mPack, look);
    }

    void InitializeScreen()
    {
        mCrateData = Game.CrateManager?.GetCrate(mArgs.ItemId);
        mPack = default;
        if (mCrateData is null && Game.GameOfferManager is { } offers) mPack = offers.GetOfferPack(mArgs.ItemId);
        ShopCounter.LogInteractionEvent(UIInteractionAction.View, mArgs.Location, mCrateData?.Name ?? mPack.Name, mArgs.Type);
        if (mCrateData != null) ShowCrate(mCrateData);
        else if (mPack is { Exists: true, PackCustomData: { } look }) ShowOffer(mPack, look);
        else Close();
    }

    void ShowCrate(CrateData crate)
    {
        ShowFrame(crate.Name, crate.Rarity, tag: "");
        mWindow.ShowCrate(crate);
        ShowPanels(m_crate.Node);
        m_crate.SetCrateInfo(crate, mArgs.HeroId);
        m_infoPanel.Fill(crate);
        m_Recommended.Active = mArgs.IsRecommended;
        // This also shows or hides the sign with the discount.
        var discount = m_crateDiscount.CheckForCrateDiscount(crate);
        ShowClock(discount?.ExpiryTime ?? 0, EventCountDownTimer.kNoCaption);
        string currency = crate.DefaultCurrencyType;
        if (crate.IsInAppPurchase) ShowPrice(crate.GetCurrentPriceAsString(currency), currency, isPrice: true);
        else if (crate.CurrentPrice > 0) ShowPrice($"{CrateDiscount.Reduce(crate.CurrentPrice)}", currency, isPrice: true);
        else ShowPrice(QZ_UI_Screen_Strings.FREE, currency: "");
    }

    void ShowOffer(OfferPack pack, OfferPackCustomData look)
    {
        ShowFrame(pack.Name, look.Rarity, look.IsExclusive ? look.ExclusiveText : look.Tag);
        m_crateDiscount.Node.Active = false;
        m_Recommended.Active = false;
        ShowContents(pack, look);
        // Offers that the shop doesn't list are for the home screen, which always shows their time.
        bool showsTimeLeft = look.ShowOfferTime || !look.StoreShow;
        if (!pack.CanClaim) ShowClock(pack.EndTime, "RESTOCKS IN");
        else ShowClock(showsTimeLeft ? pack.EndTime : 0, "TIME LEFT");
        ShowPrice(pack, look);
    }

    void ShowContents(OfferPack pack, OfferPackCustomData look)
    {
        if (look is { IsCrateOffer: true, CrateCustomData: { } contents } && Game.CrateManager?.GetCrate(pack.Rewards[0].ItemId) is { } crate)
        {
            mWindow.ShowCrate(crate);
            ShowPanels(m_crate.Node);
            m_crate.SetCrateOfferInfo(contents);
            m_infoPanel.Fill(contents);
            return;
        }
        mWindow.ShowOffer(pack, look);
        // A single item that no figure can show is a heap, for example of gems.
        bool isHeap = pack.Rewards is [var only] && OfferGoods.FigureOf(only.ItemId) is null;
        if (isHeap)
        {
            ShowPanels(m_gemOffer.Node);
            m_gemOffer.SetGemOfferInfo(pack);
        }
        else
        {
            ShowPanels(m_offer.Node);
            m_offer.SetBundleOffer(pack);
        }
    }

    void ShowPrice(OfferPack pack, OfferPackCustomData look)
    {
        if (!pack.CanClaim) ShowPrice(QZ_UI_Screen_Strings.CLAIMED, currency: "", canBuy: false);
        else if (!HasPrice) ShowPrice(ScriptLocalization.Get("SEE MORE"), pack.DefaultCurrencyType);
        else if (pack.CurrentPrice > 0) ShowPrice(pack.GetCurrentPriceAsString(pack.DefaultCurrencyType), pack.DefaultCurrencyType, isPrice: true);
        else ShowPrice(QZ_UI_Screen_Strings.FREE, look.IsAdOffer ? GameElementCurrencyType.Ad : "");
    }

    void ShowFrame(string name, string rarity, string tag)
    {
        string key = HeroLook.Key(Rarity.Parse(rarity));
        mRibbon.ShowRarity(key);
        m_offerName.Text = ScriptLocalization.Get(name).ToUpperInvariant();
        m_offerName.Color = IconManager.Instance.GetStoreCardColorData(key).TextColor;
        m_valueImage.Node.Active = tag.Length > 0;
        m_valueImage.Sprite = IconManager.Instance.GetOfferImages((int)Rarity.Parse(rarity));
        m_valueTxt.Text = ScriptLocalization.Get(tag).ToUpperInvariant();
    }

    void ShowPanels(Node shown)
    {
        foreach (var panel in new[] { m_offer.Node, m_crate.Node, m_gemOffer.Node }) panel.Active = panel == shown;
        // Only crates have drop chances, which the info button shows.
        bool hasChances = shown == m_crate.Node;
        m_infoPanel.Node.Active = hasChances;
        m_infoBtn.Node.Active = hasChances;
    }

    /// <param name="end">Unix time in seconds until which the clock counts down; 0 to hide the clock.</param>
    void ShowClock(long end, string caption)
    {
        mClock.Active = end > 0;
        if (end > 0) countdownTimer.SetEventCountDownTimer(end, caption);
    }

    /// <param name="currency">Currency of the price, or <see cref="GameElementCurrencyType.Ad"/> for a video ad; empty if there is nothing to pay.</param>
    /// <param name="isPrice">True for a price, which gets a caption above it. Texts such as "FREE" need none.</param>
    void ShowPrice(string text, string currency, bool canBuy = true, bool isPrice = false)
    {
        mDeed.Active = isPrice;
        mPrice.Node.Scale = new(isPrice ? kScaleBelowCaption : 1);
        mPrice.Rect.OffsetMax = mPrice.Rect.OffsetMax with { Y = isPrice ? -kCaptionHeight : 0 };
        bool costsNothing = currency.Length == 0;
        bool hasIcon = !costsNothing && !GameElementCurrencyType.IsRealMoney(currency);
        mPrice.Show(hasIcon ? OfferGoods.CoinOf(currency) : null, text);
        bool isEnabled = canBuy && !IsOver;
        bool costsGameMoney = hasIcon && currency != GameElementCurrencyType.Ad;
        string style = costsGameMoney ? "primary-ring" : "good-ring";
        m_purchaseOfferButton.Style = isEnabled ? style : "off";
        // These styles have a ring, but Enter and Space press the button whose ring is shown, and they mustn't spend anything.
        m_purchaseOfferButton.Ring = costsNothing;
        m_purchaseOfferButton.Interactable = isEnabled;
    }

    void Buy()
    {
        if (mIsBuying || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (mCrateData == null && !HasPrice)
        {
            // The button says SEE MORE. It only asks for the price, and shows it when it is known.
            PurchaseManager.Instance.RequestIAPProductData();
            return;
        }
        mIsBuying = true;
        m_purchaseOfferButton.Interactable = false;
        if (mCrateData != null) ShopCounter.CratePurches(mCrateData, mArgs.Location, OnPurchased, mArgs.Type);
        else
        {
            var via = new UIInteractionData(uiName: kUiName, eventLocation: mArgs.Location, uiAction: mArgs.Action);
            // Without a special way to show them, the bought items are revealed card by card.
            ShopCounter.OfferPurchase(mPack, via, show: null, OnPurchased, mArgs.Type);
        }
    }

    void OnPurchased(bool isBought)
    {
        if (!this.IsAlive()) return;
        mIsBuying = false;
        m_purchaseOfferButton.Interactable = !IsOver;
        // Unlike Close, this works at once, even though the screen with the received items is opening.
        if (isBought) UIManager.Instance.CloseScreenById(id.name);
    }

    void Close() => UIManager.Instance.CloseScreen(id);
}
