using Client;

namespace Quorrels.UI.Screens;

/// <summary>The next great reward of the pass, with the level that gives it.</summary>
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
        m_bg.ShowRarity(HeroLook.Key(Rarity.Parse(GameElementManager.GetGameElementById(reward.ItemId)?.Rarity)));
        m_itemName.Text = Node.GetAbove<PumblePassScreen>()?.Presents(rewardDetails)?.HeroName.ToUpperInvariant()
            ?? RewardLook.NameOf(reward).ToUpperInvariant() + (reward.Quantity > 1 ? $" x{reward.Quantity}" : "");
        m_tierName.Text = $"{rewardDetails.Level}";
    }
}
