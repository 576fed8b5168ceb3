namespace Client;

/// <summary>Puts on what the player has just got, whichever way that kind of thing is worn; a pod hatches.</summary>
public static class Wearing
{
    const string kLobbyItem = "lobby", kPod = "pod";

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Null for what is not worn.</summary>
    public static bool? IsEquipped(GameElement item) => item.Type switch
    {
        StoreItemType.Skin when OutfitOf(item) is { } outfit => Game.SkinManager!.Inventory.IsSkinEquipped(outfit),
        StoreItemType.Hat or StoreItemType.Skin or StoreItemType.Pet => VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary().ContainsValue(item.Id),
        StoreItemType.Emote => Game.PlayerEmoteManager?.IsEmoteEquipped(item.Id),
        kLobbyItem => Game.MapManager?.IsMapItemEquipped(item.Id),
        kPod when VLSDKManager.CurrentPlayerGame?.GetWalletValue(item.Id) > 0 => false,
        _ => null,
    };

    /// <summary>What the button says that does it.</summary>
    public static string WordFor(GameElement item) => item.Type == kPod ? QZ_UI_Screen_Strings.HATCH : QZ_UI_Screen_Strings.EQUIP_THIS;

    /// <summary>The callback hears whether it is worn now.</summary>
    /// <remarks>For a face the player first says in whose place it comes; if he leaves there, nobody hears anything.</remarks>
    public static void PutOn(GameElement item, Action<bool> callback)
    {
        if (item.Type == kLobbyItem && Game.MapManager is { } room) room.EquipMapItem(item.Id, response =>
            {
                if (response.IsSuccess) TellWhere("STANDS_IN");
                callback(response.IsSuccess);
            }, true);
        else if (item.Type == kPod && Game.PlayerPetManager?.GetPodData(item.Id) is { } pod) PodHatchingScript.HatchPod([pod], callback);
        else if (item.Type == StoreItemType.Emote && CustomizationUtil.GetPartInfoForItemWithId(item.Id) is { } face)
            EmoteShopReplacementScreen.Open(face, callback);
        else if (OutfitOf(item) is { } outfit) PutOn(outfit, callback);
        else if (item.Type == StoreItemType.Pet) Game.UpdatePet(item.Id, look => callback(look.ToEquippedItems().ContainsValue(item.Id)));
        else if (Game.GameObjectData.CustomizationData.GetPart(item.Id) is { } part)
            Game.EquipAvatar(part, look =>
            {
                bool isWorn = look.ToEquippedItems().ContainsValue(item.Id);
                if (isWorn && item.Type == StoreItemType.Hat) TellWhere("WORN_IN");
                callback(isWorn);
            });
        else callback(false);
    }

    /// <summary>At home he sees neither his furniture nor a hat: his hero has one of his own.</summary>
    static void TellWhere(string term) => ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get(term));

    static void PutOn(HeroSkinData outfit, Action<bool> callback) => Game.SkinManager!.Inventory.EquipSkin(outfit.BaseHeroId, outfit, isSuccess =>
    {
        if (isSuccess) QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        callback(isSuccess);
    });

    static HeroSkinData? OutfitOf(GameElement item) => Game.SkinManager?.Configuration.GetSkin(item.Id);
}
