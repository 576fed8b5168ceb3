using QZ_MiniTasks;
using Quorrels.UI.Screens;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>The price tag on the home screen. Shows the current offers in turn; a tap opens the one that is visible.</summary>
public sealed class HomeScreenOfferScript : Component
{
    const string dailyCrateId = OfferPopupManager.dailyCrateId;
    const float kFadeTime = 0.25f, kHeroInterval = 2.5f, kTurnTime = 0.15f, kRefreshCheckInterval = 20;

    [Field] HangingSign m_offerHolder = null!;
    [Field] CustomButtonView m_offerBtn = null!;

    /// <summary>The part that turns when the next offer comes.</summary>
    [Field] Node mPaper = null!;
    [Field] Image m_Bg = null!;
    [Field] Image m_offerIcon = null!;

    /// <summary>Icon for gold or gems that come with a hero or an outfit.</summary>
    [Field] Image m_CurrencyIcon = null!;
    [Field] Label m_offerNameTxt = null!;
    [Field] Panel m_valueImage = null!;
    [Field] Label m_valueTxt = null!;
    [Field] Node countdownTimerObj = null!;
    [Field] EventCountDownTimer countdownTimer = null!;

    /// <summary>Images of the heroes and outfits in the shown offer.</summary>
    readonly List<Sprite> m_HeroList = [];
    List<OfferPack> OfferList = [];
    OfferPack m_offerPack;

    /// <summary>Index of the next offer to show.</summary>
    int index;

    /// <summary>Index of the image in <see cref="m_HeroList"/> that is shown now.</summary>
    int mHeroIndex;

    /// <summary>Seconds for which each offer is shown.</summary>
    float m_refreshTime = 20;

    static IOfferManager? Offers => GameManager.GetInstance().GameOfferManager;

    protected override void OnEnabled() => GameActionManager.OfferScreenAction.RefreshOfferPack += Refresh;
    protected override void OnDisabled() => GameActionManager.OfferScreenAction.RefreshOfferPack -= Refresh;

    protected override void OnPaused(bool paused)
    {
        if (!paused) Refresh();
    }

    void Refresh() => RefreshOffer().Forget();

    /// <summary>Fetches the offers, and shows the tag if there are any.</summary>
    public async Task RefreshOffer()
    {
        if (Offers is not { } offers) return;
        await Task.WhenAll(offers.RefreshOffers(), PocketMoney.FetchBalance()).For(this);
        Unschedule();
        Schedule(RefreshIfOld, kRefreshCheckInterval, kRefreshCheckInterval);
        var shown = offers.GetOfferToDisplay()?.FindAll(IsForHomeScreen) ?? [];
        OfferList = [.. shown.OrderBy(pack => pack.PackCustomData!.StoreSortOrder)];
        m_offerHolder.Show(OfferList.Count > 0);
        if (OfferList.Count == 0) return;
        m_offerBtn.Init(text: "", AudioClipHandler.ClickDefault, ShowOfferPopup);
        countdownTimer.Ended = TurnToNext;
        index = 0;
        GetNewOfferToShow();
        if (GameSettingsManager.ConfigDetails.HomeScreenRefreshTime is >= 1 and var seconds) m_refreshTime = seconds;
        Schedule(TurnToNext, m_refreshTime, m_refreshTime);
        Schedule(ShowMultipleHero, kHeroInterval, kHeroInterval);
    }

    static bool IsForHomeScreen(OfferPack pack) =>
        pack.Id != dailyCrateId && pack.PackCustomData is { IsResourceOffer: false } && PocketMoney.CanAfford(pack);

    void RefreshIfOld()
    {
        if (Offers is { IsOld: true }) Refresh();
    }

    void TurnToNext()
    {
        if (OfferList.Count == 0) return;
        // A single offer doesn't turn until it has ended.
        if (OfferList is [var only] && only.EndTime > VLSDKManager.ServerTimestamp) return;
        mPaper.ScaleTo(0, 1, kTurnTime).With(Ease.InQuad).OnEnd(() =>
        {
            GetNewOfferToShow();
            mPaper.ScaleTo(1, 1, kTurnTime).With(Ease.OutQuad);
        });
    }

    /// <summary>Shows the next offer. One that isn't listed in the shop comes first, and stays until it ends.</summary>
    void GetNewOfferToShow()
    {
        OfferList.RemoveAll(pack => pack.EndTime <= VLSDKManager.ServerTimestamp);
        m_offerHolder.Show(OfferList.Count > 0);
        if (OfferList.Count == 0) return;
        int notInShop = OfferList.FindIndex(pack => !pack.PackCustomData!.StoreShow);
        int shown = notInShop >= 0 ? notInShop : index % OfferList.Count;
        index = shown + 1;
        SetOfferInfo(OfferList[shown], OfferList[shown].PackCustomData!);
    }

    void SetOfferInfo(OfferPack offerPack, OfferPackCustomData custom)
    {
        m_offerPack = offerPack;
        m_offerNameTxt.Text = ScriptLocalization.Get(offerPack.Title).ToUpperInvariant();
        IconManager.Instance.DownloadAndSetIconSprite(custom.BackgroundElement?.Url, m_Bg);
        SetOfferlayout(custom);
        countdownTimerObj.Active = custom.ShowOfferTime || !custom.StoreShow;
        if (countdownTimerObj.Active) countdownTimer.SetEventCountDownTimer(offerPack.EndTime, EventCountDownTimer.kNoCaption);
        m_HeroList.Clear();
        m_HeroList.AddRange(offerPack.Rewards.Select(reward => ImageOf(reward.ItemId)).OfType<Sprite>());
        mHeroIndex = 0;
        if (m_HeroList.Count > 0)
        {
            ShowCurrency(offerPack);
            m_offerIcon.Sprite = m_HeroList[0];
        }
        else
        {
            m_CurrencyIcon.Node.Active = false;
            IconManager.Instance.DownloadAndSetIconSprite(custom.BackgroundElement?.StoreIcon, m_offerIcon);
        }
    }

    /// <summary>Shows an icon if the offer contains gold or gems. If it contains both, the icon shows gems.</summary>
    void ShowCurrency(OfferPack offerPack)
    {
        var currencies = offerPack.Rewards.Where(reward => reward.IsCurrencyType()).ToList();
        m_CurrencyIcon.Node.Active = currencies.Count > 0;
        if (currencies.Count == 0) return;
        bool hasGems = currencies.Exists(reward => reward.ItemId == Gem);
        m_CurrencyIcon.Sprite = OfferGoods.CoinOf(hasGems ? Gem : Gold);
    }

    void SetOfferlayout(OfferPackCustomData custom)
    {
        m_valueImage.Node.Active = custom.Tag.Length > 0;
        string rarity = HeroLook.Key(Rarity.Parse(custom.Rarity));
        m_valueImage.Tint(IconManager.Instance.GetRairtyHeaderColor(rarity));
        m_valueTxt.Text = ScriptLocalization.Get(custom.Tag).ToUpperInvariant();
    }

    void ShowMultipleHero()
    {
        if (m_HeroList.Count < 2) return;
        m_offerIcon.FadeTo(0, kFadeTime).OnEnd(() =>
        {
            // Another offer, without heroes, may have come during the fade.
            if (m_HeroList.Count > 0)
            {
                mHeroIndex = (mHeroIndex + 1) % m_HeroList.Count;
                m_offerIcon.Sprite = m_HeroList[mHeroIndex];
            }
            m_offerIcon.FadeTo(1, kFadeTime);
        });
    }

    /// <summary>The image of a skin or a hero; null for other items.</summary>
    static Sprite? ImageOf(string itemId)
    {
        if (OfferGoods.SkinOf(itemId) is { } skin) return IconManager.Instance.GetIconSprite(skin.Image);
        return OfferGoods.HeroOf(itemId) is { } hero ? IconManager.Instance.GetHeroIconSprite(hero.HeroName, isProfile: true) : null;
    }

    void ShowOfferPopup()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) OfferPopup.Open(m_offerPack, location: "Home_Screen", action: "Click", type: "Offer_Icon");
    }
}
