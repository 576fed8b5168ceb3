/*
 * Fills one reward tile from the item's game element: the rarity sets the background, and the type
 * decides whether the label holds a quantity or a name. BattlePassRewardPopup uses such tiles for
 * the free reward and the golden ones.
 */
using Api;
using Client;

namespace Quorrels.UI.Screens;

/// <summary>A reward of the pass, on a background in the colour of its rarity.</summary>
public sealed class BattlePassEndReward : Component
{
    [Field] Panel m_bg = null!;
    [Field] Image m_itemSprite = null!;
    [Field] Label m_quantityTxt = null!;
    [Field] Node m_skins = null!;
    [Field] Node m_locked = null!;

    public void Show(Reward reward, bool isLocked = false)
    {
        var element = GameElementManager.GetGameElementById(reward.ItemId);
        bool isOutfit = element?.Type == StoreItemType.Skin;
        Node.Active = true;
        m_bg.ShowRarity(HeroLook.Key(Client.Rarity.Parse(element?.Rarity)));
        m_itemSprite.Sprite = RewardLook.PictureOf(reward);
        // Crates get no number. An item without an element still gets one, such as x50.
        string quantity = element?.Type == "crate" ? "" : $"x{reward.Quantity}";
        m_quantityTxt.Text = isOutfit ? RewardLook.NameOf(reward).ToUpperInvariant() : quantity;
        m_skins.Active = isOutfit;
        m_locked.Active = isLocked;
    }
}
