using System.Globalization;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>A crate on its drum, with somebody who could be in it.</summary>
public sealed class CrateStand : OfferItemDetail
{
    const float kHeroEvery = 5.5f, kHop = 26, kHopTime = 0.3f, kOneSure = 320, kTwoSure = 420;

    [Field] Image mBanner = null!;
    [Field] Image mDrum = null!;
    [Field] Image m_itemIcon = null!;
    [Field] Skeleton m_itemChar = null!;
    [Field] Node m_guranteedItem = null!;
    [Field] List<Panel> m_guaranteedObj = [];
    [Field] List<Label> m_guaranteedType = [];
    [Field] CrateDiscountSign m_crateDiscount = null!;
    [Field] EventCountDownTimer m_offerTextTime = null!;
    [Field] Node mBestValue = null!;

    int mHero;
    string mShown = "";

    CrateData? Crate => Game.CrateManager?.GetCrate(m_itemId);

    protected override void OnCreated()
    {
        base.OnCreated();
        m_offerTextTime.Ended = Refresh;
    }

    protected override void OnEnabled() => Schedule(ShowMultipleHero, kHeroEvery + App.Random.NextSingle(), kHeroEvery);
    protected override void OnDisabled() => Unschedule(ShowMultipleHero);

    public override void Refresh()
    {
        if (Crate is not { } crate) return;
        m_itemNameTxt.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        mBanner.Color = IconManager.Instance.GetSpinnerRairtyGredientColor(crate.Rarity);
        mDrum.Sprite = Content.Get<Sprite>($"podium_{crate.Rarity}");
        m_itemIcon.Sprite = Content.Get<Sprite>(crate.Image);
        mBestValue.Active = crate.Rarity == Rarity.Legendary;
        mHero = Math.Max(0, (int)Rarity.Parse(crate.Rarity));
        ShowHero(crate);
        SetGuranteedReward(crate);
        ShowPrice(crate);
    }

    protected override void Buy(Action<bool> done)
    {
        if (Crate is { } crate) ShopCounter.CratePurches(crate, kShop, done);
        else done(false);
    }

    protected override void CardInfo()
    {
        if (Crate is { } crate) OfferPopup.Open(OfferPopupArgs.Of(crate) with { Location = kShop, Action = "Click", Type = "Crates" });
    }

    /// <summary>Beside each crate stands somebody else.</summary>
    void ShowHero(CrateData crate)
    {
        var heroes = crate.HeroList;
        m_itemChar.Node.Active = heroes.Length > 0;
        if (heroes.Length == 0) return;
        for (int i = 1; i < heroes.Length && StandsElsewhere(heroes[mHero % heroes.Length]); i++) mHero++;
        mShown = heroes[mHero % heroes.Length];
        m_itemChar.Wear($"{mShown.ToLowerInvariant()}_primary");
    }

    bool StandsElsewhere(string hero) => Scenes.FindAll<CrateStand>().Any(other => other != this && other.Node.IsActive && other.mShown == hero);

    void ShowMultipleHero()
    {
        if (Crate is not { HeroList.Length: > 1 } crate || !GameSettingsManager.ConfigDetails.ShowCrateAnimation) return;
        mHero++;
        ShowHero(crate);
        m_itemChar.Node.JumpTo(m_itemChar.Node.Position, kHop, 1, kHopTime);
    }

    void SetGuranteedReward(CrateData crate)
    {
        var sure = crate.GuaranteedCards.ToArray();
        m_guranteedItem.Active = sure.Length > 0;
        m_guranteedItem.Rect!.Size = new(sure.Length > 1 ? kTwoSure : kOneSure, m_guranteedItem.Rect.Size.Y);
        for (int i = 0; i < m_guaranteedObj.Count; i++)
        {
            m_guaranteedObj[i].Node.Active = i < sure.Length;
            if (i >= sure.Length) continue;
            var (icons, rarity) = (IconManager.Instance, (int)Rarity.Parse(sure[i].Key));
            m_guaranteedObj[i].Tint(icons.GetRairtyGredientColor(sure[i].Key), icons.GetGureentedCardColor(rarity));
            m_guaranteedType[i].Color = icons.GetGureentedCardTxtColor(rarity);
            m_guaranteedType[i].Text = $"x{sure[i].Value} {ScriptLocalization.Get(sure[i].Key).ToUpperInvariant()}";
        }
    }

    void ShowPrice(CrateData crate)
    {
        string currency = crate.DefaultCurrencyType;
        var discount = m_crateDiscount.CheckForCrateDiscount(crate);
        m_offerTextTime.Node.Active = discount != null;
        if (discount != null) m_offerTextTime.SetEventCountDownTimer(discount.ExpiryTime, " ");
        if (crate.CurrentPrice <= 0) SetPrice(QZ_UI_Screen_Strings.FREE, null, kFree);
        else if (crate.IsInAppPurchase) SetPrice(crate.GetCurrentPriceAsString(currency), null, kDollars);
        else SetPrice(CrateDiscount.Reduce(crate.CurrentPrice).ToString(CultureInfo.InvariantCulture), Coin(currency), kGameMoney);
    }
}
