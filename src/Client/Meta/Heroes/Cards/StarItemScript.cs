using Quorrels.UI.Screens;
using QZ_MiniTasks;

namespace Client;

/// <summary>Card in the row of all heroes. It shows the cards collected for the hero's next level, and whether the hero can be upgraded or unlocked.</summary>
public sealed class StarItemScript : LargeHeroCard
{
    const string kAvailable = "UPGRADE AVAILABLE", kUnlock = "UNLOCK NOW", kExclusive = "EXCLUSIVE", kSoon = "COMING SOON", kUnknown = "DOREZI ZIDUDU",
        kNext = "NEXT STEP";

    const float kTextMargin = 14, kPriceWidth = 124;
    const float kHopHeight = 10, kHopTime = 0.12f, kHopInterval = 1;

    [Field] Node mBody = null!;
    [Field] Image m_heroLockIcon = null!;
    [Field] Node m_lock = null!;
    [Field] Node mCheck = null!;
    [Field] Image mCrest = null!;
    [Field] Slider m_Progression = null!;
    [Field] Label m_ProgressionTxt = null!;
    [Field] Image m_icon_star = null!;
    [Field] Node m_icon_upgrade = null!;
    [Field] Node mRing = null!;
    [Field] Panel m_infoBanner = null!;
    [Field] Label m_infoTxt = null!;
    [Field] AmountView mPrice = null!;
    [Field] CrateTutorialObject m_tutObject = null!;

    /// <summary>Shown if the player has rented the hero as a skin for classic rooms. Shows the time left, and opens the rental's popup.</summary>
    [Field] Button mRented = null!;
    [Field] Label mRentedText = null!;

    IPlayerHero? m_starData;
    Vector2 mArrowPosition;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        m_btn.Init(text: "", AudioClipHandler.ClickDefault, OnItemTapped);
        mRented.Tapped += () => AvatarRentRewardPopup.Open(Store.GetStoreItemById(m_starData!.BaseId)!, avatarColor: null, wasLucky: false);
        mArrowPosition = m_icon_upgrade.Position;
    }

    /// <param name="isHighlighted">True to highlight the card, because its hero can be upgraded.</param>
    public void SetItemInfo(IPlayerHero hero, bool isHighlighted)
    {
        m_starData = hero;
        var config = hero.Configuration;
        var inventory = Game.HeroManager!.CurrentHeroInventory!;
        bool isUnlocked = inventory.IsHeroUnlocked(config);
        bool isWorn = isUnlocked && inventory.IsHeroEquipped(config.Id);
        ShowHero(hero);
        CheckForUnlock(isUnlocked);
        m_selectSprite.Active = mCheck.Active = isWorn;
        SetScale(isWorn ? m_selectedScale : 1);
        HeroTutorial.Mark(m_tutObject, isWorn ? CrateTutorialSteps.HeroClick : null);
        if (isWorn && HeroTutorial.IsDue) HeroTutorial.ContinueFrom(CrateTutorialSteps.HeroClick);
        if (!config.BaseHeroData.IsAvailable)
        {
            SetComingSoonState();
            return;
        }
        m_btn.SetIsInteractable(true);
        SetUpgradeUI(isUnlocked);
        if (!isUnlocked) ShowRental(RentalManager.Instance.GetCurrentRental(hero.BaseId));
        mRing.Active = isHighlighted;
    }

    public void SetScale(float scale) => mBody.Scale = new(scale);

    protected override void ShowHero(IPlayerHero hero)
    {
        base.ShowHero(hero);
        mCrest.Node.Active = hero.Rarity >= ItemRarity.Epic;
        if (mCrest.Node.Active) mCrest.Sprite = Content.Get<Sprite>("card_crest_" + HeroLook.Key(hero.Rarity));
        m_heroLockIcon.Sprite = m_heroIcon.Sprite;
    }

    /// <summary>Shows the hero, or its packaging if <paramref name="isUnlocked"/> is false. Also hides the upgrade arrow and the rental.</summary>
    void CheckForUnlock(bool isUnlocked)
    {
        m_icon_upgrade.Active = false;
        Tween.StopAll(m_icon_upgrade);
        m_icon_upgrade.Position = mArrowPosition;
        m_lock.Active = m_heroLockIcon.Node.Parent!.Active = !isUnlocked;
        m_heroIcon.Node.Active = isUnlocked;
        mRented.Node.Active = false;
        m_starTypeIcon.Material = m_rarityBG.Material = HeroLook.LockedIf(!isUnlocked);
    }

    void ShowRental(RentalDetail? rental)
    {
        if (rental is not { } current) return;
        // A rented hero looks like an unlocked one.
        CheckForUnlock(isUnlocked: true);
        mRented.Node.Active = true;
        m_infoBanner.Node.Active = false;
        string timeLeft = Util.GetTimeDurationString(TimeSpan.FromSeconds(current.ValidTillInSeconds), requiredSectionCount: 2);
        mRentedText.Text = ScriptLocalization.Format("RENTED_FOR", timeLeft);
    }

    void SetComingSoonState()
    {
        m_btn.SetIsInteractable(false);
        mStars.SetUnknown();
        // The hero's name is still a secret. This term is translated as "MYSTERY HERO".
        m_starNameTxt.Text = ScriptLocalization.Get(kUnknown).ToUpperInvariant();
        m_starRairtyTxt.Text = ScriptLocalization.Get(kSoon).ToUpperInvariant();
        CheckForUnlock(isUnlocked: false);
        m_Progression.Node.Active = mRing.Active = false;
        SetInfoBanner(kExclusive, "danger");
    }

    void SetUpgradeUI(bool isUnlocked)
    {
        var config = m_starData!.Configuration;
        var progression = Game.ProgressionManager!;
        var next = progression.GetNextUpgrade(m_starData.BaseId);
        m_Progression.Node.Active = next is not null;
        // The "currency" that CanUpgrade checks is the hero's cards. CanTakeStep also checks the coins. At the highest level, both return false.
        bool hasCards = isUnlocked && progression.CanUpgrade(m_starData.BaseId, checkCurrency: true);
        bool hasCardsAndCoins = progression.CanTakeStep(m_starData.BaseId);
        if (next is not null) ShowCards(config, progression.GetTokenCost(next.Configuration), isUnlocked, hasCards);

        m_icon_upgrade.Active = hasCardsAndCoins;
        if (hasCardsAndCoins) Hop();

        if (hasCardsAndCoins) SetInfoBanner(kAvailable, "good");
        // Only coins are missing, so the banner shows how many the next step costs.
        else if (hasCards && progression.GetNextStep(m_starData.BaseId) is { } step) SetInfoBanner(kNext, "menu", priced: step);
        else if (!isUnlocked && Game.GameOfferManager?.GetHeroOfferPack(config) is { Exists: true } offer) SetInfoBanner(kUnlock, "good", priced: offer);
        else if (config.IsExclusive) SetInfoBanner(kExclusive, "danger");
        else m_infoBanner.Node.Active = false;
    }

    /// <summary>Shows how many cards of the hero the player has, and how many are needed for the next level or to unlock the hero.</summary>
    void ShowCards(IHeroConfig config, int levelCost, bool isUnlocked, bool hasCards)
    {
        int have = Game.HeroManager!.CurrentHeroInventory!.GetAvailableHeroTokens(config.UnlockToken);
        int needed = HeroLook.TokensFor(levelCost, isUnlocked);
        HeroLook.ShowTokens(m_Progression, m_ProgressionTxt, have, needed, hasCards);
        // The icon is only shown while cards are missing.
        m_icon_star.Node.Active = have < needed;
        m_icon_star.Sprite = HeroLook.Token(config);
        m_icon_star.Material = HeroLook.LockedIf(!isUnlocked);
    }

    void Hop() =>
        Tween.Row(Tween.Wait(kHopInterval), m_icon_upgrade.MoveTo(x: null, mArrowPosition.Y + kHopHeight, kHopTime),
            m_icon_upgrade.MoveTo(x: null, mArrowPosition.Y, kHopTime)).Loop(times: -1);

    /// <param name="priced">Item whose price is shown; null for none.</param>
    void SetInfoBanner(string term, string style, IPurchaseItem? priced = null)
    {
        bool hasPrice = mPrice.ShowPrice(priced);
        m_infoTxt.Rect.OffsetMax = m_infoTxt.Rect.OffsetMax with { X = hasPrice ? -kPriceWidth : -kTextMargin };
        m_infoBanner.Node.Active = true;
        m_infoBanner.Style = style;
        m_infoTxt.Color = Color.Parse(style == "good" ? "#1B1430" : "#FFFFFF")!.Value;
        m_infoTxt.Text = ScriptLocalization.Get(term).ToUpperInvariant();
    }

    void OnItemTapped()
    {
        if (m_starData is null) return;
        StarInfoScreenScript.Open(m_starData);
    }
}
