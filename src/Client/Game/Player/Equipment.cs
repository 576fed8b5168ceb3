using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Changes what the player wears: first in the backend, then for the other players in the room.</summary>
public static class Equipment
{
    /// <summary>Item type of heroes, which can be worn like skins.</summary>
    const string kHero = "hero";

    /// <summary>The avatar that was requested last, until the backend has answered. Further changes are added to it.</summary>
    static readonly PlayerOwned<Avatar?> sRequestedAvatar = new();

    /// <summary>Equips an item in a slot of the player's record.</summary>
    public static void Put(string itemId, string slot, Action<bool>? callback)
    {
        if (VLSDKManager.CurrentPlayerGame is not { } record)
        {
            callback?.Invoke(false);
            return;
        }
        var change = new Dictionary<string, string> { [slot] = itemId };
        VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record, change, response => callback?.Invoke(response.IsSuccess));
    }

    extension(GameManager game)
    {
        public void UpdatePlayerColor(ColorInfo? info, Action<Avatar>? onPlayerAvatarChange)
        {
            if (info != null) game.Wear(look => look.CloneWithColor(info.Id), onPlayerAvatarChange);
        }

        /// <summary>Puts on a hat. A skin that has its own headwear is taken off for it.</summary>
        public void UpdateHat(PartInfo? info, Action<Avatar>? onPlayerAvatarChange)
        {
            game.WearItem(info?.Id, PutOnHat, onPlayerAvatarChange);

            Avatar PutOnHat(Avatar look, string id)
            {
                // The avatar keeps the id of its skin in HeroId.
                bool hasOwnHeadwear = game.GameObjectData.CustomizationData.GetPart(look.HeroId) is { IsCompletePack: true };
                if (hasOwnHeadwear) look = look.CloneWithSkin(CustomizatonInfo.DefaultSkinId);
                return look.CloneWithHat(id);
            }
        }

        /// <summary>Puts on a skin. The hat is taken off if the skin has its own headwear.</summary>
        public void UpdateSkin(PartInfo? info, Action<Avatar>? onPlayerAvatarChange)
        {
            game.WearItem(info?.Id, PutOnSkin, onPlayerAvatarChange);

            Avatar PutOnSkin(Avatar look, string id)
            {
                if (info!.IsCompletePack) look = look.CloneWithHat(CustomizatonInfo.DefaultHatId);
                return look.CloneWithSkin(id);
            }
        }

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

        /// <summary>Puts the equipped skin, hat and pet on an avatar, saves it in the profile, and shows it to the other players in the room.</summary>
        public void UpdateAvatar(Avatar avatar)
        {
            var equipped = VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary();
            var worn = equipped?.Where(item => item.Value is string).Select(item => KeyValuePair.Create(item.Key, (string)item.Value!));
            avatar.UpdateWithSkinAndHat(worn);
            if (game.SFS.IsConnected()) game.SFS.UpdateAvatar(avatar);
            // The server doesn't send the profile back.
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
