/*
 * Sorts an offer's rewards by whether OfferGoods has a figure for them: those with one go to the
 * cards, the others to the list of amounts. SetBundleOffer does this and hides cards that have no
 * reward. A single figure also gets its rarity, name and description in words, which
 * SetHeroCharInfo looks up and ShowWords writes. Outfits and heroes take separate branches,
 * because their texts come from different configs.
 */
using Api;
using Client;
using Rarity = Client.Rarity;

namespace Quorrels.UI.Screens;

/// <summary>Shows the contents of an offer with heroes or outfits: up to two of them as cards, and the other rewards below.</summary>
public sealed class OfferContents : Component
{
    [Field] Label m_offerDescription = null!;
    [Field] List<RewardCard> m_bundleOfferReward = [];
    [Field] Node mHeroWords = null!;
    [Field] Label HeroRarity = null!;
    [Field] Label m_HeroName = null!;
    [Field] Label m_heroInfos = null!;
    [Field] Node m_oneTimeObj = null!;

    /// <summary>Position of the hint that the offer is sold only once, if there are two cards.</summary>
    [Field] Node mOnceBelow = null!;
    [Field] List<AmountView> m_resources = [];

    public void SetBundleOffer(OfferPack pack)
    {
        m_offerDescription.Text = ScriptLocalization.Get(pack.Description);
        // A hero, an outfit and an item without a figure give two characters: both get cards, the
        // words stay hidden, and the third item goes to m_resources.
        var characters = pack.Rewards.Where(reward => OfferGoods.FigureOf(reward.ItemId) != null).ToList();
        for (int i = 0; i < m_bundleOfferReward.Count; i++)
        {
            m_bundleOfferReward[i].Node.Active = i < characters.Count;
            if (i < characters.Count) ShowCard(m_bundleOfferReward[i], characters[i]);
        }
        mHeroWords.Active = characters.Count == 1;
        if (characters.Count == 1) SetHeroCharInfo(characters[0].ItemId);
        m_oneTimeObj.Active = !pack.IsConsumable;
        if (characters.Count > 1) m_oneTimeObj.Position = mOnceBelow.Position;
        AmountView.Fill(m_resources, [.. pack.Rewards.Except(characters)]);
    }

    static void ShowCard(RewardCard card, Reward reward)
    {
        // An outfit's card shows no amount, while a hero's card does, such as x20 for a quantity
        // of 20.
        if (OfferGoods.SkinOf(reward.ItemId) is { } skin)
        {
            var shownRarity = Rarity.Parse(QZ_UtilityClass.GetRarity(skin.Rarity));
            card.Show(shownRarity, IconManager.Instance.GetIconSprite(skin.Image), ScriptLocalization.Get(skin.Name).ToUpperInvariant());
        }
        else if (OfferGoods.HeroOf(reward.ItemId) is { } hero)
        {
            card.ShowHero(hero, $"x{reward.Quantity}");
        }
    }

    void SetHeroCharInfo(string itemId)
    {
        if (OfferGoods.SkinOf(itemId) is { } skin)
        {
            // The words are written only if the outfit's hero has a config. A missing HeroManager
            // counts as unknown, too.
            bool isHeroKnown = GameManager.GetInstance().HeroManager?.BuildHeroConfigWithBaseId(skin.BaseHeroId) != null;
            if (isHeroKnown) ShowWords(skin.Rarity, skin.Name, ScriptLocalization.Get(skin.Description));
        }
        else if (OfferGoods.HeroOf(itemId) is { } hero)
        {
            var lines = hero.BaseHeroData.CharInfo.Select(line => ScriptLocalization.Get(line.Info));
            ShowWords(hero.Rarity, hero.HeroName, string.Join('\n', lines));
        }
    }

    void ShowWords(string rarity, string name, string description)
    {
        // GetRarity gets the rarity in lower case, and its result is the key for both the label's
        // text and its color.
        string shownRarity = QZ_UtilityClass.GetRarity(rarity.ToLowerInvariant());
        HeroRarity.Text = ScriptLocalization.Get(shownRarity).ToUpperInvariant();
        HeroRarity.Color = IconManager.Instance.GetQuorrelRarityTitleColors(shownRarity);
        m_HeroName.Text = ScriptLocalization.Get(name).ToUpperInvariant();
        m_heroInfos.Text = description;
    }
}
