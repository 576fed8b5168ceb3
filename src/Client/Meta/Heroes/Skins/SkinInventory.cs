namespace Client;

/// <summary>The skins that the signed-in player owns and has equipped.</summary>
public sealed class SkinInventory(ISkinConfiguration skinDataLoader, HeroSystemDataTracker? dataTracker) : ISkinInventory, IInventory
{
    const string kSkin = "skid";

    // Read anew each time instead of being kept in a field, since each change of the player's data creates a new object.
    static VLPlayerGame? Items => VLSDKManager.CurrentPlayerGame;

    public static string GetSkinSlotName(string baseId) => $"{baseId}-Skin";

    public HeroSkinData? GetEquippedSkin(string? heroBaseId) =>
        string.IsNullOrEmpty(heroBaseId) ? null : skinDataLoader.GetSkin(GetEquippedItemId(GetSkinSlotName(heroBaseId)));

    public bool IsSkinEquipped(HeroSkinData skinData)
    {
        string? worn = GetEquippedItemId(GetSkinSlotName(skinData.BaseHeroId));
        // Without an equipped skin, the hero wears the default one.
        return string.IsNullOrEmpty(worn) ? skinData.IsDefault : worn == skinData.Id;
    }

    public void EquipSkin(string baseHeroId, HeroSkinData? skinData, Action<bool>? callback) =>
        EquipItem(skinData?.Id ?? "", skinData?.SkinName ?? "", GetSkinSlotName(baseHeroId), callback);

    public bool IsItemOwned(string itemId) => itemId != "" && Items?.IsItemOwned(itemId) == true;
    public bool IsItemUnlocked(string itemId) => itemId != "" && Items?.IsItemUnlocked(itemId) == true;
    public string? GetEquippedItemId(string slot) => slot == "" ? null : Items?.GetEquippedItemWithSlot(slot)?.ItemId;

    public void EquipItem(string itemId, string itemName, string slot, Action<bool>? callback) => Equipment.Put(itemId, slot, isWorn =>
    {
        if (isWorn) dataTracker?.SetValue(kSkin, itemId);
        callback?.Invoke(isWorn);
    });
}
