using System.Globalization;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>What is promised about a crate: so many cards, some gold, some rarities for sure, and how likely a hero is.</summary>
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
        bool hasHero = heroId.Length > 0 && SetHighChanceInfo(crate, heroId);
        // beside a hero there is room for the best one only
        SetPromise(crate, hasHero ? 1 : m_guaranteed.Count);
        m_highChance.Active = hasHero;
    }

    public void SetCrateOfferInfo(CustomCrateOfferData crate)
    {
        SetPromise(crate, m_guaranteed.Count);
        m_highChance.Active = false;
    }

    void SetPromise(CustomCrateOfferData crate, int most)
    {
        m_cardCountTxt.Text = crate.CardCount.ToString(CultureInfo.InvariantCulture);
        m_currencyCountTxt.Text = crate.GoldCount.ToString("N0", CultureInfo.InvariantCulture);
        mGold.Active = crate.GoldCount > 0;
        var sure = crate.GuaranteedCards.Reverse().Take(most).ToArray();
        m_guranteedObj.Active = sure.Length > 0;
        for (int i = 0; i < m_guaranteed.Count; i++)
        {
            m_guaranteed[i].Node.Active = i < sure.Length;
            if (i >= sure.Length) continue;
            var (rarity, cards) = sure[i];
            m_guaranteed[i].Show(Rarity.Parse(rarity), Content.Get<Sprite>($"cards_{rarity}"), ScriptLocalization.Get(rarity).ToUpperInvariant(), $"x{cards}");
        }
    }

    bool SetHighChanceInfo(CrateData crate, string heroId)
    {
        if (GameManager.GetInstance().HeroManager?.BuildHeroConfigWithBaseId(heroId) is not { } hero) return false;
        int count = crate.HighChanceDistribution.GetValueOrDefault(hero.Rarity == kFree ? kBase : hero.Rarity, 1);
        m_highChanceCard.ShowHero(hero, $"x{count}");
        return true;
    }
}
