using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>Sells the golden pass.</summary>
public sealed class PumblePassPopup : PopUp
{
    const string kVia = "uitp";

    /// <summary>Offers the pass alone. <see cref="m_bundlePassOffer"/> lets the player choose between the pass and a bundle.</summary>
    [Field] Node m_passOffer = null!;
    [Field] CustomButtonView m_btn_purches_option2 = null!;
    [Field] Node m_bundlePassOffer = null!;
    [Field] CustomButtonView m_b_btn_purches_option1 = null!;
    [Field] CustomButtonView m_b_btn_purches_option2 = null!;
    [Field] Label mBundleName = null!;
    [Field] EventCountDownTimer m_timer = null!;
    [Field] Button m_closeBtn = null!;
    [Field] List<BattlePassEndReward> mPrizes = [];
    [Field] List<Skeleton> mOutfits = [];

    static GameManager Game => GameManager.GetInstance();

    /// <param name="via">What has opened the popup, as named in the analytics.</param>
    public static Task Open(string? via = null) => UIManager.Instance.Show(ScreenId.PumblePassPopupId, new() { [kVia] = via });

    public override void OnSetup() => m_closeBtn.Tapped += Hide;

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("battlepass_popup");
        if (Game.BattlePassManager.Current is { } pass)
        {
            ShowPrizes(pass);
            data.TryGet(kVia, out string? via);
            if (UIManager.Instance.GetCurrentBaseScreen() is { Length: > 0 } baseScreen)
                GameAnalyticsEventTracker.Instance.LogUIInteractionEvent("View", baseScreen, pass.Title, via ?? "GetBattlePass_Popup");
        }
        SetOKButton().Forget();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Shows the best golden rewards: skins and heroes on the figures, everything but skins on the tiles.</summary>
    void ShowPrizes(BattlePass pass)
    {
        var golden = pass.LevelDetails.Select(level => level.GetRewardDetails(BattlePassTierType.GOLDEN)).OfType<BattlePassRewardDetails>();
        var best = BattlePassRewardPopup.SumAndSort(golden.Select(details => details.LevelReward.ToReward()));
        var skins = best.Select(reward => OfferGoods.FigureOf(reward.ItemId)).OfType<string>();
        foreach (var (figure, skin) in mOutfits.Zip(skins)) figure.Wear(skin);
        var otherRewards = best.Where(reward => OfferGoods.SkinOf(reward.ItemId) == null);
        foreach (var (tile, reward) in mPrizes.Zip(otherRewards)) tile.Show(reward);
    }

    async Task SetOKButton()
    {
        m_passOffer.Active = m_bundlePassOffer.Active = false;
        if (await FetchPremierPassStoreItem().For(this) is not { Exists: true } offer)
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("SOMETHING WENT WRONG, PLEASE TRY AGAIN LATER"));
            Hide();
            return;
        }
        var bundle = GetBundle(offer);
        if (bundle.Packages.Count > 0) SetBundlePassOffer(offer, bundle);
        else SetPassOffer(offer);
        m_timer.Node.Active = offer.PackCustomData is { showTimer: true };
        if (m_timer.Node.Active) m_timer.SetEventCountDownTimer(offer.EndTime, "ENDS IN");
    }

    /// <summary>The bundle that is sold beside the offer of the pass. If there is no bundle, the result has no packages.</summary>
    static OfferPack GetBundle(OfferPack offer)
    {
        if (offer.PackCustomData?.LinkedOfferIds is not [var bundleId, ..]) return default;
        return Game.BattlePassManager.GetPremierPassOffer(bundleId);
    }

    /// <summary>The shop's offer for the golden pass. Its <c>Exists</c> is false if there is none.</summary>
    internal static async Task<OfferPack> FetchPremierPassStoreItem()
    {
        var premierPassItem = await Game.BattlePassManager.FetchPremierPassItem(shouldRefresh: false);
        return premierPassItem != null ? Game.BattlePassManager.GetPremierPassOffer(premierPassItem.Id) : default;
    }

    void SetPassOffer(OfferPack offer)
    {
        m_passOffer.Active = true;
        SetOfferPrice(m_btn_purches_option2, offer);
    }

    void SetBundlePassOffer(OfferPack offer, OfferPack bundle)
    {
        m_bundlePassOffer.Active = true;
        mBundleName.Text = ScriptLocalization.Get(bundle.Title).ToUpperInvariant();
        SetOfferPrice(m_b_btn_purches_option1, offer);
        SetOfferPrice(m_b_btn_purches_option2, bundle);
    }

    void SetOfferPrice(CustomButtonView button, OfferPack offer) => SetOfferPrice(button, offer, "BattlePass_Screen", Hide);

    /// <summary>Shows the price of an offer on a button. A tap on the button buys the offer.</summary>
    internal static void SetOfferPrice(CustomButtonView button, OfferPack offer, string location, Action bought)
    {
        string price = offer.CurrentPrice > 0 ? offer.GetCurrentPriceAsString(offer.DefaultCurrencyType) : QZ_UI_Screen_Strings.FREE;
        button.Init(price, AudioClipHandler.ClickBuy, () => Buy(offer, location, bought));
        button.SetButtonWithIcon(price, offer.IsInAppPurchase ? null : OfferGoods.CoinOf(offer.DefaultCurrencyType));
    }

    static void Buy(OfferPack offer, string location, Action bought)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // For a pass, ShopCounter plays an effect instead of showing the bought items, so `show` isn't needed.
        ShopCounter.OfferPurchase(offer, new UIInteractionData(eventLocation: location), show: null, isBought =>
        {
            if (!isBought) return;
            QZ_SoundManager.Instance.PlayAudioClip("golden_pass");
            bought();
        });
    }

    void Hide() => UIManager.Instance.CloseScreenById(id.name);
}
