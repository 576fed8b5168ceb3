using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Changes what the player wears: the backend first, then everybody in the room.</summary>
public static class Equipment
{
    /// <summary>In the wardrobe the heroes are costumes.</summary>
    const string kHero = "hero";

    /// <summary>The look that was last asked for, until its answer is there: what is put on meanwhile joins it.</summary>
    static readonly PlayerOwned<Avatar?> sAsked = new();

    /// <summary>Puts one thing into one slot of the player's record.</summary>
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

        /// <summary>A costume with headwear of its own goes off for it.</summary>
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

        /// <summary>Shows the others how the player looks now.</summary>
        public void UpdateAvatar(Avatar avatar)
        {
            avatar.UpdateWithSkinAndHat(VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary()
                .Where(worn => worn.Value is string).Select(worn => KeyValuePair.Create(worn.Key, (string)worn.Value!)));
            if (game.SFS.IsConnected()) game.SFS.UpdateAvatar(avatar);
            // Rooms take the look from the record and send no profile back.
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

        /// <summary>The callback gets the look that holds from now on: the old one when the backend refused.</summary>
        void Wear(Func<Avatar, Avatar> change, Action<Avatar>? done)
        {
            if (game.GetMyProfile().Avatar is not { } before || VLSDKManager.CurrentPlayerGame is not { } record) return;
            Avatar after = change(sAsked.Value ?? before);
            sAsked.Value = after;
            VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record, after.ToEquippedItems(), response =>
            {
                if (sAsked.Value == after) sAsked.Value = null;
                if (response.IsSuccess) game.UpdateAvatar(after);
                done?.Invoke(response.IsSuccess ? after : before);
            });
        }
    }
}
