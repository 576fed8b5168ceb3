namespace Client;

/// <summary>Puts on what the player has just got, whichever way that kind of thing is worn.</summary>
public static class Wearing
{
    const string kLobbyItem = "lobby";

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Null for what is not worn.</summary>
    public static bool? IsEquipped(GameElement item) => item.Type switch
    {
        StoreItemType.Skin when OutfitOf(item) is { } outfit => Game.SkinManager!.Inventory.IsSkinEquipped(outfit),
        StoreItemType.Hat or StoreItemType.Skin or StoreItemType.Pet => VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary().ContainsValue(item.Id),
        kLobbyItem => Game.MapManager?.IsMapItemEquipped(item.Id),
        _ => null,
    };

    /// <summary>The callback hears whether it is worn now.</summary>
    public static void PutOn(GameElement item, Action<bool> callback)
    {
        if (item.Type == kLobbyItem && Game.MapManager is { } room) room.EquipMapItem(item.Id, response => callback(response.IsSuccess), true);
        else if (OutfitOf(item) is { } outfit) PutOn(outfit, callback);
        else if (item.Type == StoreItemType.Pet) Game.UpdatePet(item.Id, look => callback(look.ToEquippedItems().ContainsValue(item.Id)));
        else if (Game.GameObjectData.CustomizationData.GetPart(item.Id) is { } part)
            Game.EquipAvatar(part, look => callback(look.ToEquippedItems().ContainsValue(item.Id)));
        else callback(false);
    }

    static void PutOn(HeroSkinData outfit, Action<bool> callback) => Game.SkinManager!.Inventory.EquipSkin(outfit.BaseHeroId, outfit, isSuccess =>
    {
        if (isSuccess) QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        callback(isSuccess);
    });

    static HeroSkinData? OutfitOf(GameElement item) => Game.SkinManager?.Configuration.GetSkin(item.Id);
}
