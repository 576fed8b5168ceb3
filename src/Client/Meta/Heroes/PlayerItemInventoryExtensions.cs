namespace Client;

/// <summary>Finds the equipped hero and skins in a player's data.</summary>
public static class PlayerItemInventoryExtensions
{
    public static string? GetEquippedHeroId(this IPlayerItemInventory playerItemInventory) =>
        playerItemInventory.GetEquippedItemWithSlot(HeroInventory.HERO_SLOT_KEY)?.ItemId;

    public static string GetEquippedSkinId(this IPlayerItemInventory playerItemInventory, string baseId) =>
        playerItemInventory.GetEquippedItemWithSlot($"{baseId}-Skin")?.ItemId ?? "";
}
