using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Changes what the player wears: the backend first, then everybody in the room.</summary>
public static class Equipment
{
    extension(GameManager game)
    {
        public void UpdatePlayerColor(int colorId, Action<Avatar>? onPlayerAvatarChange) => game.Wear(look => look.CloneWithColor(colorId), onPlayerAvatarChange);
        public void UpdateHat(string hatId, Action<Avatar>? onPlayerAvatarChange) => game.WearItem(hatId, look => look.CloneWithHat(hatId), onPlayerAvatarChange);
        public void UpdateSkin(string heroId, Action<Avatar>? onPlayerAvatarChange) => game.WearItem(heroId, look => look.CloneWithSkin(heroId), onPlayerAvatarChange);
        public void UpdatePet(string petId, Action<Avatar>? onPlayerAvatarChange) => game.WearItem(petId, look => look.CloneWithPet(petId), onPlayerAvatarChange);

        /// <summary>Shows the others how the player looks now.</summary>
        public void UpdateAvatar(Avatar avatar)
        {
            avatar.UpdateWithSkinAndHat(VLSDKManager.CurrentPlayerGame?.GetEquippedAsObjectDictionary()
                .Where(worn => worn.Value is string).Select(worn => KeyValuePair.Create(worn.Key, (string)worn.Value!)));
            if (game.SFS.IsConnected())
            {
                game.SFS.UpdateAvatar(avatar);
                return;
            }
            game.GetMyProfile().Avatar = avatar;
            game.ProfileManager.SaveProfileToLocalStorage(game.GetMyProfile());
            game.PublishEvent(nameof(ProfileUpdatedEvent), new ProfileUpdatedEvent());
        }

        /// <summary>The room builds the hero from the record that the backend sealed.</summary>
        public void UpdateSFSHeroData()
        {
            if (game.SFS.IsConnected()) game.SFS.UpdatePlayerGame();
        }

        void WearItem(string id, Func<Avatar, Avatar> change, Action<Avatar>? done)
        {
            if (id.Length > 0) game.Wear(change, done);
        }

        /// <summary>The callback gets the look that holds from now on: the old one when the backend refused.</summary>
        void Wear(Func<Avatar, Avatar> change, Action<Avatar>? done)
        {
            if (game.GetMyProfile().Avatar is not { } before || VLSDKManager.CurrentPlayerGame is not { } record) return;
            Avatar after = change(before);
            VLSDKManager.Instance.EquipItems(VLSDKManager.PlayerId, VLConstants.ClientGameId, record, after.ToEquippedItems(), response =>
            {
                if (response.IsSuccess) game.UpdateAvatar(after);
                done?.Invoke(response.IsSuccess ? after : before);
            });
        }
    }
}
