/*
 * Shows one crate for sale with its banner, guaranteed cards, price and a changing hero. The base
 * class stores the crate's id and calls Refresh, which redraws the stall and starts the hero
 * rotation again. While the stall is enabled, a timer moves on to another hero; the stalls read
 * each other's shown hero to avoid duplicates. The button handling in the base class calls Buy and
 * CardInfo, which both look the crate up again.
 */
using System.Globalization;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Shop stall of a crate, with a hero whose cards it can contain.</summary>
public sealed class CrateStand : OfferItemDetail
{
    const float kHeroInterval = 5.5f, kHopHeight = 26, kHopTime = 0.3f, kWidthForOne = 320, kWidthForTwo = 420;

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

    /// <summary>
    /// Counts up without wrapping; ShowHero takes the remainder by the number of heroes, so 4 with
    /// three heroes means the second one.
    /// </summary>
    int mHeroIndex;
    /// <summary>
    /// Read by the other stalls through IsShownElsewhere, so it must match the hero on the figure.
    /// </summary>
    string mShownHero = "";

    /// <summary>
    /// Looked up at each use, and null while there is no manager or no such crate, so callers check
    /// it first.
    /// </summary>
    CrateData? Crate => Game.CrateManager?.GetCrate(m_itemId);

    protected override void OnCreated()
    {
        // The base method connects the buy and info buttons, so without this call neither would
        // react.
        base.OnCreated();
        // When the countdown of the discount ends, the stall is drawn again with the full price
        // and without the sign.
        m_offerTextTime.Ended = Refresh;
    }

    /// <summary>
    /// The first change comes after 5.5 to 6.5 seconds, so stalls enabled together don't all change
    /// at the same moment.
    /// </summary>
    protected override void OnEnabled() => Schedule(ShowMultipleHero, kHeroInterval + App.Random.NextSingle(), kHeroInterval);
    protected override void OnDisabled() => Unschedule(ShowMultipleHero);

    public override void Refresh()
    {
        if (Crate is not { } crate) return;
        m_itemNameTxt.Text = ScriptLocalization.Get(crate.Name).ToUpperInvariant();
        mBanner.Color = IconManager.Instance.GetSpinnerRairtyGredientColor(crate.Rarity);
        mDrum.Sprite = Content.Get<Sprite>($"podium_{crate.Rarity}");
        m_itemIcon.Sprite = Content.Get<Sprite>(crate.Image);
        mBestValue.Active = crate.Rarity == Rarity.Legendary;
        // Most crates list the same heroes first, so stalls of different rarities begin with different ones.
        mHeroIndex = (int)Rarity.Parse(crate.Rarity);
        ShowHero(crate);
        SetGuranteedReward(crate);
        ShowPrice(crate);
    }

    protected override void Buy(Action<bool> done)
    {
        // The base class blocks the button until the callback runs, so it must be called even if
        // there is no crate to buy.
        if (Crate is { } crate) ShopCounter.CratePurches(crate, kShop, done);
        else done(false);
    }

    /// <summary>
    /// Replaces the base version, which would open nothing here because a crate has no offer pack.
    /// </summary>
    protected override void CardInfo()
    {
        if (Crate is { } crate) OfferPopup.Open(OfferPopupArgs.Of(crate) with { Location = kShop, Action = "Click", Type = "Crates" });
    }

    /// <summary>Shows one of the crate's heroes, if possible one that isn't shown beside another crate.</summary>
    void ShowHero(CrateData crate)
    {
        var heroes = crate.HeroList;
        m_itemChar.Node.Active = heroes.Length > 0;
        if (heroes.Length == 0) return;
        // With three heroes and index 4, the order tried is second, third, first; the loop moves
        // on at most twice.
        string hero = heroes[mHeroIndex % heroes.Length];
        // If each hero is shown beside another crate, the last one tried is taken.
        for (int tried = 1; tried < heroes.Length && IsShownElsewhere(hero); tried++)
        {
            mHeroIndex++;
            hero = heroes[mHeroIndex % heroes.Length];
        }
        mShownHero = hero;
        m_itemChar.Wear($"{hero.ToLowerInvariant()}_primary");
    }

    bool IsShownElsewhere(string hero) => Scenes.FindAll<CrateStand>().Any(other => other != this && other.Node.IsActive && other.mShownHero == hero);

    /// <summary>Shows another hero, who hops.</summary>
    void ShowMultipleHero()
    {
        if (Crate is not { HeroList.Length: > 1 } crate || !GameSettingsManager.ConfigDetails.ShowCrateAnimation) return;
        // Moves on first, because ShowHero begins at the current index and would otherwise keep
        // the same hero whenever no other stall shows it.
        mHeroIndex++;
        ShowHero(crate);
        m_itemChar.Node.JumpTo(m_itemChar.Node.Position, kHopHeight, jumps: 1, kHopTime);
    }

    void SetGuranteedReward(CrateData crate)
    {
        var guaranteed = crate.GuaranteedCards.ToArray();
        m_guranteedItem.Active = guaranteed.Length > 0;
        m_guranteedItem.Rect!.Size = new(guaranteed.Length > 1 ? kWidthForTwo : kWidthForOne, m_guranteedItem.Rect.Size.Y);
        // Goes through the panels, not the guarantees, so that panels left from an earlier Refresh
        // are hidden. Guarantees beyond the last panel aren't shown. Each panel needs a label at
        // the same index.
        for (int i = 0; i < m_guaranteedObj.Count; i++)
        {
            m_guaranteedObj[i].Node.Active = i < guaranteed.Length;
            if (i >= guaranteed.Length) continue;
            var (rarityName, cards) = guaranteed[i];
            var icons = IconManager.Instance;
            int rarity = (int)Rarity.Parse(rarityName);
            m_guaranteedObj[i].Tint(icons.GetRairtyGredientColor(rarityName), icons.GetGureentedCardColor(rarity));
            m_guaranteedType[i].Color = icons.GetGureentedCardTxtColor(rarity);
            m_guaranteedType[i].Text = $"x{cards} {ScriptLocalization.Get(rarityName).ToUpperInvariant()}";
        }
    }

    void ShowPrice(CrateData crate)
    {
        string currency = crate.DefaultCurrencyType;
        // Null for free crates and those sold for real money, so the countdown appears only beside
        // a price in game money.
        var discount = m_crateDiscount.CheckForCrateDiscount(crate);
        m_offerTextTime.Node.Active = discount != null;
        if (discount != null) m_offerTextTime.SetEventCountDownTimer(discount.ExpiryTime, EventCountDownTimer.kNoCaption);
        // For example, a crate for 25 with 10 percent off gives 22.5, which Reduce rounds to the
        // even 22. Real-money prices are shown without a reduction.
        if (crate.CurrentPrice <= 0) SetPrice(QZ_UI_Screen_Strings.FREE, icon: null, kFree);
        else if (crate.IsInAppPurchase) SetPrice(crate.GetCurrentPriceAsString(currency), icon: null, kDollars);
        else SetPrice(CrateDiscount.Reduce(crate.CurrentPrice).ToString(CultureInfo.InvariantCulture), Coin(currency), kGameMoney);
    }
}
