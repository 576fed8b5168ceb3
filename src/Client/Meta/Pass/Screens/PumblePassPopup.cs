using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>The golden ticket: sells the golden side of the pass.</summary>
public sealed class PumblePassPopup : PopUp
{
    [Field] Button m_btn_purches_option2 = null!;
    [Field] Image mCurrency = null!;
    [Field] Label mPrice = null!;
    [Field] EventCountDownTimer m_timer = null!;
    [Field] Button m_closeBtn = null!;
    [Field] List<BattlePassEndReward> mPrizes = [];
    [Field] List<Skeleton> mOutfits = [];

    OfferPack m_offer;

    public static Task Open() => UIManager.Instance.Show(ScreenId.PumblePassPopupId);

    public override void OnSetup()
    {
        m_closeBtn.Tapped += Hide;
        m_btn_purches_option2.Tapped += () =>
            QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_btn_purches_option2.Node, AudioClipHandler.ClickBuy, OnCurrencyPurchesTap);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayAudioClip("battlepass_popup");
        if (GameManager.GetInstance().BattlePassManager.Current is { } pass) ShowPrizes(pass);
        SetOKButton().Forget();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Outfits are worn, the best of the rest lies before them.</summary>
    void ShowPrizes(BattlePass pass)
    {
        var golden = pass.Levels.Select(level => pass.GetRewardDetails(level.Level, BattlePassTierType.GOLDEN)).OfType<BattlePassRewardDetails>();
        var best = BattlePassRewardPopup.BestOf(golden.Select(details => details.LevelReward.ToReward()))
            .ToLookup(reward => OfferGoods.SkinOf(reward.ItemId) != null);
        foreach (var (figure, outfit) in mOutfits.Zip(best[true])) figure.Wear(OfferGoods.FigureOf(outfit.ItemId)!);
        foreach (var (tile, reward) in mPrizes.Zip(best[false])) tile.Show(reward);
    }

    async Task SetOKButton()
    {
        m_btn_purches_option2.Interactable = false;
        if (FindOffer() is { Exists: false } && GameManager.GetInstance().GameOfferManager is { } offers) await offers.RefreshOffers().For(this);
        if (FindOffer() is not { Exists: true } offer)
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("SOMETHING WENT WRONG, PLEASE TRY AGAIN LATER"));
            Hide();
            return;
        }
        m_offer = offer;
        m_btn_purches_option2.Interactable = true;
        mCurrency.Sprite = OfferGoods.CoinOf(offer.DefaultCurrencyType);
        mPrice.Text = offer.GetCurrentPriceAsString(offer.DefaultCurrencyType);
        if (GameManager.GetInstance().BattlePassManager.Current is { } pass) m_timer.SetEventCountDownTimer(pass.EndTime, "ENDS IN");
    }

    static OfferPack FindOffer() =>
        GameElementManager.GetGameElementByType(OfferPopupManager.bpId) is { } pass && GameManager.GetInstance().GameOfferManager is { } offers
        ? offers.GetOfferPack(pass.Id)
        : default;

    void OnCurrencyPurchesTap()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        ShopCounter.BuyOffer(m_offer, new UIInteractionData(eventLocation: "BattlePass_Screen"), null, isBought =>
        {
            if (!isBought) return;
            QZ_SoundManager.Instance.PlayAudioClip("golden_pass");
            Hide();
        });
    }

    void Hide() => UIManager.Instance.CloseScreenById(id.name);
}
