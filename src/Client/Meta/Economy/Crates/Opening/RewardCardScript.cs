using System.Collections;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Front of a reward card: a hero's tokens or outfit, gold, gems or another item.</summary>
public sealed class RewardCardScript : Component
{
    /// <summary>Seconds in which the progress bar fills.</summary>
    const float sideDuration = 0.5f;
    const float kFillDelay = 0.1f, kHopHeight = 12, kHopTime = 0.4f;

    [Field] Panel m_rarityBG = null!;
    [Field] Panel mPlate = null!;
    [Field] Image m_rarityTextureBG = null!;

    /// <summary>Patterns of the background: one for all rarities up to epic, and one each for legendary and iconic.</summary>
    [Field] List<Sprite> m_starBG = [];
    [Field] Image mCrest = null!;
    [Field] Node m_legMat = null!;
    [Field] Label m_starNameTxt = null!;
    [Field] Node m_heroSection = null!;
    [Field] Image m_starIcon = null!;
    [Field] Image m_starTypeIcon = null!;

    /// <summary>Icons of the hero classes, in the order of <see cref="PlayerType"/>, and then the one for outfits.</summary>
    [Field] List<Sprite> m_starTypeIconList = [];
    [Field] PlayerLevelWidget mStars = null!;
    [Field] Image m_resourceIcon = null!;
    [Field] Sprite m_coin = null!;
    [Field] Sprite m_gem = null!;
    [Field] Slider m_upgradeSlider = null!;
    [Field] Label m_starCardCount = null!;
    [Field] Image m_starIconImage = null!;
    [Field] Sprite m_upgradeSprite = null!;
    [Field] Node m_newTag = null!;
    [Field] Node m_QantityObj = null!;
    [Field] Label m_QantityTxt = null!;
    [Field] Sound m_CardFillFx = null!;

    IHeroConfig? data;
    HeroSkinData? skinData;
    int mQuantity;

    public ItemRarity Rarity { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    /// <param name="item">Configuration of the hero, or the item id of any other reward.</param>
    /// <param name="skinId">Item id of the reward. If it is an outfit, the card shows that.</param>
    public void SetItemInfo(object item, string skinId)
    {
        data = item as IHeroConfig;
        skinData = data is null ? null : HeroSkin(skinId);
        m_heroSection.Active = data != null;
        m_resourceIcon.Node.Active = data is null;
        m_upgradeSlider.Node.Active = false;
        // Both methods also set the rarity, which decides on the colours and patterns below.
        if (data is null) ShowResource((string)item);
        else ShowHero(data);
        HeroLook.SetTextureColor(m_rarityBG, Rarity);
        HeroLook.SetTextureColor(mPlate, Rarity, "plate");
        int pattern = Rarity switch
        {
            ItemRarity.Legendary => 1,
            ItemRarity.Iconic => 2,
            _ => 0,
        };
        m_rarityTextureBG.Sprite = m_starBG[pattern];
        m_legMat.Active = Rarity >= ItemRarity.Legendary;
        bool hasCrest = data != null && Rarity >= ItemRarity.Epic;
        mCrest.Sprite = hasCrest ? Content.Get<Sprite>($"card_crest_{HeroLook.Key(Rarity)}") : null;
    }

    public void SetQuantity(int quantity, bool showQuantity)
    {
        mQuantity = quantity;
        if (!showQuantity) return;
        m_QantityObj.Active = quantity > 1;
        m_QantityTxt.Text = $"x{quantity}";
    }

    public void SetStarInfo(StarLevel starLevel) => mStars.SetStarInfo(starLevel.currentStars);
    public HeroSkinData? HeroSkin(string skinId) => OfferGoods.SkinOf(skinId);
    public int GetTokenCost(IHeroConfig info) => Game.ProgressionManager?.GetTokenCost(info) ?? 0;

    public void ShowAsNew()
    {
        m_newTag.Active = true;
        m_newTag.Scale = new(2.5f);
        m_newTag.ScaleTo(1, 1, kHopTime).With(Ease.OutBounce);
    }

    /// <summary>Shows the progress towards the hero's next level, unless the card shows an outfit, and then calls the callback.</summary>
    /// <param name="info">Configuration of the hero's next level.</param>
    public void UpgradeInfo(IHeroConfig info, Action? callback)
    {
        if (skinData is null) Run(CheckForUpgrade(info, callback));
        else callback?.Invoke();
    }

    void ShowHero(IHeroConfig hero)
    {
        if (skinData is null)
        {
            Rarity = HeroLook.ShownRarity(hero);
            m_starIcon.Sprite = IconManager.Instance.GetHeroIconSprite(hero.HeroName, isProfile: true);
            m_starTypeIcon.Sprite = m_starTypeIconList[(int)hero.HeroClass];
        }
        else
        {
            Rarity = Client.Rarity.Parse(skinData.Rarity);
            m_starIcon.Sprite = IconManager.Instance.GetIconSprite(skinData.Image);
            m_starTypeIcon.Sprite = m_starTypeIconList[^1];
        }
        m_starNameTxt.Text = ScriptLocalization.Get(skinData?.Name ?? hero.HeroName).ToUpperInvariant();
        m_starIconImage.Sprite = HeroLook.Token(hero);
        SetStarInfo(hero.GetStarLevel(showStarsInDisplay: false));
    }

    void ShowResource(string itemId)
    {
        var element = GameElementManager.GetGameElementById(itemId);
        // Gold and gems get the rarities whose cards are golden and green.
        (Rarity, m_resourceIcon.Sprite) = itemId switch
        {
            StoreItemType.Coins => (ItemRarity.Legendary, m_coin),
            StoreItemType.Gem => (ItemRarity.Uncommon, m_gem),
            _ => (Client.Rarity.Parse(element?.Rarity), IconManager.Instance.GetIconSprite(element?.Image)),
        };
        m_starNameTxt.Text = Label.Escape(ScriptLocalization.Get(element?.ItemName ?? itemId).ToUpperInvariant());
    }

    /// <summary>Fills the progress bar towards the next upgrade, beginning with the tokens that the player had before this card.</summary>
    IEnumerator CheckForUpgrade(IHeroConfig info, Action? callback)
    {
        int current = PurchaseManager.Instance.GetWalletDetails(info.UnlockToken);
        int cost = Math.Max(1, GetTokenCost(info));
        int before = Math.Max(0, current - mQuantity);
        yield return Wait.Seconds(kFillDelay);
        QZ_SoundManager.Instance.PlayAudioClip(m_CardFillFx);
        m_upgradeSlider.Node.Active = true;
        ShowTokens(before, cost);
        yield return Tween.Value(this, before, current, sideDuration, tokens => ShowTokens(tokens, cost));
        if (current >= cost)
        {
            m_starIconImage.Sprite = m_upgradeSprite;
            m_starIconImage.Node.JumpTo(m_starIconImage.Node.Position, kHopHeight, jumps: 1, kHopTime).Loop(times: -1);
            m_upgradeSlider.Node.Punch(new(0.15f), kHopTime, swings: 2);
        }
        callback?.Invoke();
    }

    void ShowTokens(float tokens, int cost)
    {
        m_upgradeSlider.Style = tokens < cost ? "sun" : "lime";
        m_upgradeSlider.SetSilently(Math.Min(1, tokens / cost));
        m_starCardCount.Text = $"{(int)tokens} / {cost}";
    }
}
