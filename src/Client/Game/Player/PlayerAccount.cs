using QZ_MiniTasks;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Changes the player's account, and updates the game once the backend has answered.</summary>
public static class PlayerAccount
{
    extension(GameManager game)
    {
        /// <summary>Renames the player, or registers a new one with this name. The callback receives whether it succeeded, and the backend's message.</summary>
        public void UpdateName(string displayName, Action<bool, string>? callback)
        {
            if (string.IsNullOrEmpty(displayName)) return;
            if (!VLSDKManager.IsCachedUser) VLSDKManager.Instance.RegisterWithDevice(displayName, OnRegistered);
            else if (displayName == VLSDKManager.CurrentPlayer?.displayName) callback?.Invoke(true, "");
            // The game doesn't ask for a gender. The backend reads Gender.Male as "not specified".
            else VLSDKManager.Instance.UpdatePlayer(displayName, VLSDKManager.CurrentPlayer?.userName ?? "", Gender.Male, OnRenamed);

            void OnRegistered(VLRegisterResponse registration)
            {
                if (registration is { IsSuccess: true, profile: { } profile }) game.UpdateMyUser(profile, registration.Token);
                callback?.Invoke(registration.IsSuccess, registration.ResponseStatus.Message);
            }

            void OnRenamed(VLAPIResponse<VLPlayerProfile> response)
            {
                if (response is { IsSuccess: true, Response: { } profile }) game.UpdateMyUser(profile, VLSessionManager.GetInstance().GetSessionToken());
                callback?.Invoke(response.IsSuccess, response.StatusMessage);
            }
        }

        /// <summary>Requests the deletion of the player's account. If that succeeds, deletes their data on this computer and signs in again.</summary>
        public void DeletePlayer() => VLSDKManager.Instance.DeletePlayer(response =>
        {
            UIManager.Instance.PopLoadingScreen();
            QZPopUpManager.Instance?.HideCurrentActivePopUp();
            if (!response.IsSuccess)
            {
                QZPopUpManager.Instance?.ShowNotice(response.StatusMessage);
                return;
            }
            // The profile is kept: the game signs in with it again, and the player learns that the account is being deleted.
            string? profile = LocalStorage.Instance.GetString(VLSDK.kStoredProfile);
            PlayerObjects.ReleaseAllAndErase();
            LocalStorage.Instance.SetString(VLSDK.kStoredProfile, profile);
            HomeScreen.StartAnew();
        });

        public void GetPlayerGameData(string gameId, string playerId, Action<VLAPIResponse<VLPlayerGame>>? callback) =>
            VLSDKManager.Instance.GetPlayerGame(gameId, playerId, callback);

        /// <summary>Called when a rental has ended. Sends the player's avatar to the server, so that the other players no longer see the item.</summary>
        public void OnRentalExpired(string rentalId, string itemId)
        {
            if (game.SFS.IsConnected() && game.GetMyProfile().Avatar is { } avatar) game.SFS.UpdateAvatar(avatar);
        }
    }
}
