/*
 * Puts a store item's part on the dummy figure, then matches the item's rarity to a configured
 * entry whose sprite and colour go to podium and glow.
 */
using Client;

namespace QZ_UIScreens;

/// <summary>Shows an item of the wardrobe on a figure. Podium and glow show the item's rarity.</summary>
public sealed class AvatarHolderWithBase : Component
{
    [Field] List<RarityUIInfo> m_rarityUIInfo = [];
    [Field] Skeleton m_avatar = null!;
    [Field] Image m_podiumBase = null!;
    [Field] Image m_glow = null!;

    public void InitializeAvatarWithBase(StoreItem? item, bool loop)
    {
        // Without an item or part info the figure keeps its look, but podium and glow still
        // change.
        if (item != null && CustomizationUtil.GetPartInfoForItemWithId(item.Id) is { } part)
            CustomizationUtil.UpdateDummyAvatar(m_avatar, part, "idle_store", loop);
        var look = GetRarityInfoFor(item);
        m_podiumBase.Sprite = look.PodiumImg;
        m_glow.Color = look.ColorInfo;
    }

    public RarityUIInfo GetRarityInfoFor(StoreItem? item)
    {
        var rarity = item?.Rarity switch
        {
            Rarity.Common => RarityEnum.eCommon,
            Rarity.Rare => RarityEnum.eRare,
            Rarity.Epic => RarityEnum.eEpic,
            Rarity.Legendary => RarityEnum.eLegendary,
            _ => RarityEnum.eFree,
        };
        // A rarity without an entry gives a blank look instead of null, so callers needn't check.
        return m_rarityUIInfo.Find(look => look.Rarity == rarity) ?? new RarityUIInfo();
    }
}
