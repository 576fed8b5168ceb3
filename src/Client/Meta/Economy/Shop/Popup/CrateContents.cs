using System.Globalization;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>Shows the promised contents of a crate: cards, gold and guaranteed rarities, and sometimes a hero whose cards it can contain.</summary>
public sealed class CrateContents : Component
{
    const string kFree = "free", kBase = "base";

    [Field] Label m_cardCountTxt = null!;
    [Field] Label m_currencyCountTxt = null!;
    [Field] Node mGold = null!;
    [Field] Node m_guranteedObj = null!;
    [Field] List<RewardCard> m_guaranteed = [];
    [Field] Node m_highChance = null!;
    [Field] RewardCard m_highChanceCard = null!;

    public void SetCrateInfo(CrateData crate, string heroId)
    {
        var hero = heroId.Length > 0 ? GameManager.GetInstance().HeroManager?.BuildHeroConfigWithBaseId(heroId) : null;
        if (hero != null) SetHighChanceInfo(crate, hero);
        // Beside a hero there is only room for the highest guaranteed rarity.
        ShowContents(crate, maxGuaranteed: hero != null ? 1 : m_guaranteed.Count);
        m_highChance.Active = hero != null;
    }

    public void SetCrateOfferInfo(CustomCrateOfferData crate)
    {
        ShowContents(crate, m_guaranteed.Count);
        m_highChance.Active = false;
    }

    void ShowContents(CustomCrateOfferData crate, int maxGuaranteed)
    {
        m_cardCountTxt.Text = crate.CardCount.ToString(CultureInfo.InvariantCulture);
        m_currencyCountTxt.Text = crate.GoldCount.ToString("N0", CultureInfo.InvariantCulture);
        mGold.Active = crate.GoldCount > 0;
        // Crates list the lowest rarity first, but the popup begins with the highest.
        var guaranteed = crate.GuaranteedCards.Reverse().Take(maxGuaranteed).ToArray();
        m_guranteedObj.Active = guaranteed.Length > 0;
        for (int i = 0; i < m_guaranteed.Count; i++)
        {
            m_guaranteed[i].Node.Active = i < guaranteed.Length;
            if (i >= guaranteed.Length) continue;
            var (rarity, cards) = guaranteed[i];
            m_guaranteed[i].Show(Rarity.Parse(rarity), Content.Get<Sprite>($"cards_{rarity}"), ScriptLocalization.Get(rarity).ToUpperInvariant(), $"x{cards}");
        }
    }

    /// <summary>Shows a hero whose cards the crate can contain. The popup calls the chance high, but the server doesn't favour this hero.</summary>
    void SetHighChanceInfo(CrateData crate, IHeroConfig hero)
    {
        // Crates list the number of cards for free heroes under "base".
        string rarity = hero.Rarity == kFree ? kBase : hero.Rarity;
        int count = crate.HighChanceDistribution.GetValueOrDefault(rarity, 1);
        m_highChanceCard.ShowHero(hero, $"x{count}");
    }
}
