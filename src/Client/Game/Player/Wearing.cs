namespace Client;

/// <summary>Equips a reward: clothes, a pet, an emote or furniture. A pod is hatched instead.</summary>
public static class Wearing
{
    const string kLobbyItem = "lobby", kPod = "pod";

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Whether the item is equipped; null if it can't be. False for a pod that the player can hatch.</summary>
    public static bool? IsEquipped(GameElement item) => item.Type switch
    {
        // A skin is either an outfit of a hero or, like hats and pets, made for the player's own avatar.
        StoreItemType.Skin when OutfitOf(item) is { } outfit => Game.SkinManager!.Inventory.IsSkinEquipped(outfit),
        StoreItemType.Hat or StoreItemType.Skin or StoreItemType.Pet => VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary().ContainsValue(item.Id),
        StoreItemType.Emote => Game.PlayerEmoteManager?.IsEmoteEquipped(item.Id),
        kLobbyItem => Game.MapManager?.IsMapItemEquipped(item.Id),
        kPod when CanHatch(item) => false,
        _ => null,
    };

    /// <summary>Whether the item is a pod that the player owns and hasn't hatched yet.</summary>
    public static bool CanHatch(GameElement item) => item.Type == kPod && VLSDKManager.CurrentPlayerGame?.GetWalletValue(item.Id) > 0;

    /// <summary>Text for the button that equips the item.</summary>
    public static string WordFor(GameElement item) => item.Type == kPod ? QZ_UI_Screen_Strings.HATCH : QZ_UI_Screen_Strings.EQUIP_THIS;

    /// <summary>Equips an item, or hatches a pod. The callback receives whether this has succeeded.</summary>
    /// <remarks>For an emote, the player has to choose the one that it replaces. If they leave that screen, the callback isn't called.</remarks>
    public static void PutOn(GameElement item, Action<bool> callback)
    {
        if (item.Type == kLobbyItem && Game.MapManager is { } room) room.EquipMapItem(item.Id, OnPlaced, raiseMapUpdateEvent: true);
        else if (item.Type == kPod && Game.PlayerPetManager?.GetPodData(item.Id) is { } pod) PodHatchingScript.HatchPod([pod], callback);
        else if (item.Type == StoreItemType.Emote && CustomizationUtil.GetPartInfoForItemWithId(item.Id) is { } face)
            EmoteShopReplacementScreen.Open(face, callback);
        else if (OutfitOf(item) is { } outfit) PutOn(outfit, callback);
        else if (item.Type == StoreItemType.Pet) Game.UpdatePet(item.Id, OnWorn);
        else if (Game.GameObjectData.CustomizationData.GetPart(item.Id) is { } part) Game.EquipAvatar(part, OnWorn);
        else callback(false);

        void OnPlaced(VLAPIResponse<VLPlayerGame> response)
        {
            if (response.IsSuccess) TellWhere("STANDS_IN");
            callback(response.IsSuccess);
        }

        void OnWorn(Protocol.Rooms.Classic.Avatar look)
        {
            bool isWorn = look.ToEquippedItems().ContainsValue(item.Id);
            if (isWorn && item.Type == StoreItemType.Hat) TellWhere("WORN_IN");
            callback(isWorn);
        }
    }

    /// <summary>Tells the player where the item can be seen, since the home screen shows neither furniture nor hats.</summary>
    static void TellWhere(string term) => ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get(term));

    static void PutOn(HeroSkinData outfit, Action<bool> callback) => Game.SkinManager!.Inventory.EquipSkin(outfit.BaseHeroId, outfit, isSuccess =>
    {
        if (isSuccess) QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        callback(isSuccess);
    });

    /// <summary>Returns the data of an item that is a hero's outfit; null for all other items, including skins of the player's own avatar.</summary>
    static HeroSkinData? OutfitOf(GameElement item) => Game.SkinManager?.Configuration.GetSkin(item.Id);
}
