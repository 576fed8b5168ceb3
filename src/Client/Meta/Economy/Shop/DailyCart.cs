using System.Globalization;

namespace Client;

/// <summary>Shop stall of an offer that is available once a day, for free, for an ad or for a few gems.</summary>
public sealed class DailyCart : OfferItemDetail
{
    /// <summary>Highlighted style of the button, for an offer that costs nothing, not even an ad.</summary>
    const string kGift = "good-ring";

    /// <summary>Figure behind the cart until the offer is claimed, unless it costs an ad.</summary>
    [Field] Node mKeeper = null!;

    /// <summary>Figure behind the cart until the offer is claimed, if it costs an ad.</summary>
    [Field] Node mHost = null!;

    /// <summary>Pet that sleeps on the cart after the offer has been claimed.</summary>
    [Field] Node mSleeper = null!;
    [Field] Image m_offerIcon = null!;
    [Field] List<AmountView> mGoods = [];
    [Field] Node m_resourceCount = null!;
    [Field] Node m_Tag = null!;
    [Field] Panel mTagBack = null!;
    [Field] Label m_TagTxt = null!;
    [Field] Node m_offerTimeObj = null!;
    [Field] EventCountDownTimer m_offerTextTime = null!;

    protected override void OnEnabled() => Game.OnProfileStatsUpdated += OnWalletChanged;
    protected override void OnDisabled() => Game.OnProfileStatsUpdated -= OnWalletChanged;

    public override void Refresh()
    {
        if (Pack is not { Exists: true, PackCustomData: { } look } pack) return;
        bool isClaimed = !pack.CanClaim;
        bool isFree = look.IsResourceOffer;
        m_itemNameTxt.Text = ScriptLocalization.Get(pack.Title).ToUpperInvariant();
        mSleeper.Active = isClaimed;
        mHost.Active = !isClaimed && look.IsAdOffer;
        mKeeper.Active = !isClaimed && !look.IsAdOffer;
        IconManager.Instance.DownloadAndSetIconSprite(look.BackgroundElement?.StoreIcon, m_offerIcon);
        infoBtn.Node.Active = !isFree;
        m_resourceCount.Active = isFree && !isClaimed;
        AmountView.Fill(mGoods, pack.Rewards);
        m_Tag.Active = !isClaimed;
        mTagBack.Style = isFree ? "badge-free" : "badge";
        m_TagTxt.Text = ScriptLocalization.Get(isFree ? "FREE" : "NEW");
        m_offerTimeObj.Active = isClaimed;
        if (isClaimed) m_offerTextTime.SetEventCountDownTimer(pack.EndTime, "RESTOCKS IN");
        ShowPrice(pack, look, isClaimed);
    }

    protected override void Buy(Action<bool> done)
    {
        if (SellsReset) ShopCounter.RestockPurchase(Pack, kShop, done);
        else base.Buy(done);
    }

    void OnWalletChanged(ProfileStats stats) => Refresh();

    /// <summary>
    /// True if the player has claimed today's crate, and can pay for a reset and then for the crate. Resets are possible a few times a day.
    /// </summary>
    bool SellsReset => Pack is { CanClaim: false, PackCustomData.IsDailyCrateOffer: true } crate
        && Game.CrateManager!.CanShowResetTimerPurchaseOption() && CanPayResetAnd(crate);

    static bool CanPayResetAnd(OfferPack crate)
    {
        var crates = Game.CrateManager!;
        double resetGems = crates.HasFreeReset() ? 0 : crates.GetCrateResetTimerPurchaseElement()!.CurrentPrice;
        return PurchaseManager.Instance.GetWalletDetails(GameElementCurrencyType.Gem) >= resetGems + crate.CurrentPrice;
    }

    void ShowPrice(OfferPack pack, OfferPackCustomData look, bool isClaimed)
    {
        if (SellsReset) ShowResetPrice(Game.CrateManager!);
        else if (isClaimed) SetPrice(QZ_UI_Screen_Strings.CLAIMED, icon: null, kClaimed, canBuy: false);
        else if (look.IsAdOffer) SetPrice(QZ_UI_Screen_Strings.FREE, Coin(GameElementCurrencyType.Ad), kFree);
        else if (pack.CurrentPrice > 0) SetPrice(pack.CurrentPrice.ToString("0", CultureInfo.InvariantCulture), Coin(pack.DefaultCurrencyType), kGameMoney);
        else SetPrice(QZ_UI_Screen_Strings.FREE, icon: null, kGift);
    }

    void ShowResetPrice(CrateManager crates)
    {
        bool hasTicket = crates.HasFreeReset();
        string price = hasTicket ? "1" : crates.GetCrateResetTimerPurchaseElement()!.CurrentPriceStr;
        SetPrice(ScriptLocalization.Format("PRICE_NOW", price), hasTicket ? Content.Get<Sprite>("reset") : Coin(GameElementCurrencyType.Gem), kGameMoney);
    }
}
