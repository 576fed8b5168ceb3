using Tarsel.Analytics;

namespace Client;

/// <summary>Finds things of the wardrobe and shows them on a figure.</summary>
public static class CustomizationUtil
{
    static CustomizatonInfo Wardrobe => GameManager.GetInstance().GameObjectData.CustomizationData;
    static IEmoteManager? Emotes => GameManager.GetInstance().PlayerEmoteManager;

    /// <summary>By rarity, the commonest first, then by their place.</summary>
    /// <param name="itemType">One of <see cref="StoreItemType"/>.</param>
    /// <param name="includeDefault">Also what is worn where nothing is.</param>
    public static List<PartInfo> GetPartsInfo(string itemType, bool includeDefault) =>
        [.. PartsOf(itemType, includeDefault).OrderBy(part => part.PartRarity).ThenBy(part => part.sort)];

    public static PartInfo? GetPartInfoForItemWithId(string itemId) =>
        new[] { StoreItemType.Hat, StoreItemType.Skin, StoreItemType.Pet, StoreItemType.Emote }
            .SelectMany(type => PartsOf(type, type != StoreItemType.Pet)).FirstOrDefault(part => part.Id == itemId);

    public static bool IsPartEquipped(PartInfo part) => IsPartEquipped(part.Id, part.GetGameElement?.Type ?? "");

    /// <summary>Figure and record must agree: a look that the server has refused is on its way back.</summary>
    public static bool IsPartEquipped(string itemId, string itemType) =>
        VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary() is { } worn && (itemType == StoreItemType.Emote
            ? Emotes?.IsEmoteEquipped(itemId) == true
            : GameManager.GetInstance().GetMyProfile().Avatar is { } look && (look.Hat == itemId || look.HeroId == itemId || look.Pet == itemId)
                && worn.ContainsValue(itemId));

    /// <summary>Without a part the plain figure.</summary>
    public static void UpdateDummyAvatar(Skeleton? figure, PartInfo? part, string animation, bool loop)
    {
        if (figure.IsAlive()) AvatarManager.Instance.ShowPart(part, figure, animation, loop).Forget();
    }

    /// <summary>Reports that the player has bought or put on something.</summary>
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
