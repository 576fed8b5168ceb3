using Client;

namespace Quorrels.UI.Screens;

/// <summary>Shows the reward of the next milestone, and its level.</summary>
public sealed class ChasingRewardItem : Component
{
    [Field] Image m_itemSprite = null!;
    [Field] Panel m_bg = null!;
    [Field] Label m_itemName = null!;
    [Field] Label m_tierName = null!;

    public void SetRewardInfo(BattlePassRewardDetails rewardDetails)
    {
        var reward = rewardDetails.LevelReward.ToReward();
        m_itemSprite.Sprite = RewardLook.PictureOf(reward);
        // A reward without a known rarity gets the look of a free one.
        ItemRarity rarity = Rarity.Parse(GameElementManager.GetGameElementById(reward.ItemId)?.Rarity);
        m_bg.ShowRarity(HeroLook.Key(rarity));
        var hero = Node.GetAbove<PumblePassScreen>()?.HeroUnlockedBy(rewardDetails);
        string amount = reward.Quantity > 1 ? $" x{reward.Quantity}" : "";
        m_itemName.Text = hero != null ? hero.HeroName.ToUpperInvariant() : RewardLook.NameOf(reward).ToUpperInvariant() + amount;
        m_tierName.Text = $"{rewardDetails.Level}";
    }
}
