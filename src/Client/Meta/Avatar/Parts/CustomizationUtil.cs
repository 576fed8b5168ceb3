using Tarsel.Analytics;

namespace Client;

/// <summary>Finds items of the wardrobe, and shows them on a figure.</summary>
public static class CustomizationUtil
{
    static CustomizatonInfo Wardrobe => GameManager.GetInstance().GameObjectData.CustomizationData;
    static IEmoteManager? Emotes => GameManager.GetInstance().PlayerEmoteManager;

    /// <summary>Returns the items of a type, sorted by rarity, the most common first.</summary>
    /// <param name="itemType">One of <see cref="StoreItemType"/>.</param>
    /// <param name="includeDefault">Whether to include the default item of that type.</param>
    public static List<PartInfo> GetPartsInfo(string itemType, bool includeDefault) =>
        [.. PartsOf(itemType, includeDefault).OrderBy(part => part.PartRarity).ThenBy(part => part.sort)];

    /// <summary>Finds a hat, skin, pet or emote that the client supports. Returns null for the id that stands for no pet.</summary>
    public static PartInfo? GetPartInfoForItemWithId(string itemId)
    {
        string[] types = [StoreItemType.Hat, StoreItemType.Skin, StoreItemType.Pet, StoreItemType.Emote];
        var parts = types.SelectMany(type => PartsOf(type, includeDefault: type != StoreItemType.Pet));
        return parts.FirstOrDefault(part => part.Id == itemId);
    }

    public static bool IsPartEquipped(PartInfo part) => IsPartEquipped(part.Id, part.GetGameElement?.Type ?? "");

    /// <summary>Whether the player has equipped the item. For all items but emotes, avatar and stored data must agree.</summary>
    public static bool IsPartEquipped(string itemId, string itemType)
    {
        if (VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary() is not { } equippedInRecord) return false;
        if (itemType == StoreItemType.Emote) return Emotes?.IsEmoteEquipped(itemId) == true;
        var avatar = GameManager.GetInstance().GetMyProfile().Avatar;
        // The avatar's HeroId is the skin that the player wears.
        bool isOnAvatar = avatar != null && (avatar.Hat == itemId || avatar.HeroId == itemId || avatar.Pet == itemId);
        return isOnAvatar && equippedInRecord.ContainsValue(itemId);
    }

    /// <summary>Shows an item of the wardrobe on a figure, or the plain figure if <paramref name="part"/> is null.</summary>
    public static void UpdateDummyAvatar(Skeleton? figure, PartInfo? part, string animation, bool loop)
    {
        if (figure.IsAlive()) AvatarManager.Instance.ShowPart(part, figure, animation, loop).Forget();
    }

    /// <summary>Reports to the analytics that the player has bought or equipped an item.</summary>
    public static void SendAnalyticsDataFor(string eventName, CustomizationTab tab, string itemName)
    {
        string kind = tab switch
        {
            CustomizationTab.Color => "color_",
            CustomizationTab.Hat => "hat_",
            CustomizationTab.Skin => "skin_",
            _ => "",
        };
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(kind + eventName, "Avatar Customization", itemName == "" ? "None" : itemName);
    }

    static IEnumerable<PartInfo> PartsOf(string itemType, bool includeDefault) => itemType switch
    {
        StoreItemType.Hat => Usable(Wardrobe.Hats, CustomizatonInfo.DefaultHatId, includeDefault),
        StoreItemType.Skin => Usable(Wardrobe.Skins, CustomizatonInfo.DefaultSkinId, includeDefault),
        StoreItemType.Pet => Usable(Wardrobe.Pets, CustomizatonInfo.DefaultPetId, includeDefault),
        StoreItemType.Emote => (Emotes?.GetEmotes() ?? []).Select(AsPart),
        _ => [],
    };

    static IEnumerable<PartInfo> Usable(PartInfo[] parts, string defaultId, bool includeDefault) =>
        parts.Where(part => part.Id == defaultId ? includeDefault : part.IsSupportedByClient);

    static PartInfo AsPart(EmoteStoreDetail emote) => new()
    {
        Id = emote.Data.Id,
        Name = emote.Data.Name,
        DisplayName = emote.Data.Name,
        IconPath = emote.Data.Image,
        desc = emote.Data.Description,
        sort = emote.Data.Sort,
    };
}
