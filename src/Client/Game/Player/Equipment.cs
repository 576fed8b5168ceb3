using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Changes what the player wears: first in the backend, then for the other players in the room.</summary>
public static class Equipment
{
    /// <summary>Type of the heroes, which can be worn like skins.</summary>
    const string kHero = "hero";

    /// <summary>The avatar that was requested last, until the backend has answered. Further changes are added to it.</summary>
    static readonly PlayerOwned<Avatar?> sRequestedAvatar = new();

    /// <summary>Equips an item in a slot of the player's record.</summary>
    public static void Put(string itemId, string slot, Action<bool>? callback)
    {
        if (VLSDKManager.CurrentPlayerGame is not { } record) callback?.Invoke(false);
        else VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record,
            new Dictionary<string, string> { [slot] = itemId }, response => callback?.Invoke(response.IsSuccess));
    }

    extension(GameManager game)
    {
        public void UpdatePlayerColor(ColorInfo? info, Action<Avatar>? onPlayerAvatarChange)
        {
            if (info != null) game.Wear(look => look.CloneWithColor(info.Id), onPlayerAvatarChange);
        }

        /// <summary>Puts on a hat. A skin that has its own headwear is taken off for it.</summary>
        public void UpdateHat(PartInfo? info, Action<Avatar>? onPlayerAvatarChange) => game.WearItem(info?.Id, (look, id) =>
            game.GameObjectData.CustomizationData.GetPart(look.HeroId) is { IsCompletePack: true }
                ? look.CloneWithSkin(CustomizatonInfo.DefaultSkinId).CloneWithHat(id) : look.CloneWithHat(id), onPlayerAvatarChange);

        public void UpdateSkin(PartInfo? info, Action<Avatar>? onPlayerAvatarChange) => game.WearItem(info?.Id, (look, id) =>
            info!.IsCompletePack ? look.CloneWithHat(CustomizatonInfo.DefaultHatId).CloneWithSkin(id) : look.CloneWithSkin(id), onPlayerAvatarChange);
        public void UpdateSkin(string? heroId, Action<Avatar>? onPlayerAvatarChange) =>
            game.WearItem(heroId, (look, id) => look.CloneWithSkin(id), onPlayerAvatarChange);
        public void UpdatePet(string? petId, Action<Avatar>? onPlayerAvatarChange) =>
            game.WearItem(petId, (look, id) => look.CloneWithPet(id), onPlayerAvatarChange);

        public void EquipAvatar(PartInfo? info, Action<Avatar>? onPlayerAvatarChange)
        {
            switch (GameElementManager.GetGameElementById(info?.Id ?? "")?.Type)
            {
                case StoreItemType.Hat: game.UpdateHat(info, onPlayerAvatarChange); break;
                case StoreItemType.Skin or kHero: game.UpdateSkin(info, onPlayerAvatarChange); break;
            }
        }

        /// <summary>Saves the player's new avatar in the profile, and shows it to the other players in the room.</summary>
        public void UpdateAvatar(Avatar avatar)
        {
            avatar.UpdateWithSkinAndHat(VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary()
                .Where(worn => worn.Value is string).Select(worn => KeyValuePair.Create(worn.Key, (string)worn.Value!)));
            if (game.SFS.IsConnected()) game.SFS.UpdateAvatar(avatar);
            // Rooms take the avatar from the player's record, and don't send the profile back.
            game.GetMyProfile().Avatar = avatar;
            game.SaveProfileAndRaiseEvent(game.GetMyProfile());
        }

        public void UpdateSFSHeroData(IPlayerHero heroConfig)
        {
            if (game.SFS.IsConnected()) game.SFS.UpdateHero(heroConfig);
        }

        void WearItem(string? id, Func<Avatar, string, Avatar> change, Action<Avatar>? done)
        {
            if (!string.IsNullOrEmpty(id)) game.Wear(look => change(look, id), done);
        }

        /// <summary>Changes the avatar. The callback receives the avatar that the player then has, which is still the old one if the backend refuses.</summary>
        void Wear(Func<Avatar, Avatar> change, Action<Avatar>? done)
        {
            if (game.GetMyProfile().Avatar is not { } before || VLSDKManager.CurrentPlayerGame is not { } record) return;
            Avatar after = change(sRequestedAvatar.Value ?? before);
            sRequestedAvatar.Value = after;
            VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record, after.ToEquippedItems(), response =>
            {
                if (sRequestedAvatar.Value == after) sRequestedAvatar.Value = null;
                if (response.IsSuccess) game.UpdateAvatar(after);
                done?.Invoke(response.IsSuccess ? after : before);
            });
        }
    }
}
