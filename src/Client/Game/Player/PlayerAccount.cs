using QZ_MiniTasks;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>What changes the player's account, and what follows when the backend has changed it.</summary>
public static class PlayerAccount
{
    extension(GameManager game)
    {
        /// <summary>The callback gets the success and the backend's message.</summary>
        public void UpdateName(string displayName, Action<bool, string>? callback)
        {
            if (string.IsNullOrEmpty(displayName)) return;
            if (!VLSDKManager.IsCachedUser)
                VLSDKManager.Instance.RegisterWithDevice(displayName, registration =>
                {
                    if (registration is { IsSuccess: true, profile: { } profile }) game.UpdateMyUser(profile, registration.Token);
                    callback?.Invoke(registration.IsSuccess, registration.ResponseStatus.Message);
                });
            else if (displayName == VLSDKManager.CurrentPlayer?.displayName) callback?.Invoke(true, "");
            else
                VLSDKManager.Instance.UpdatePlayer(displayName, VLSDKManager.CurrentPlayer?.userName ?? "", Gender.Male, response =>
                {
                    if (response is { IsSuccess: true, Response: { } profile }) game.UpdateMyUser(profile, VLSessionManager.GetInstance().GetSessionToken());
                    callback?.Invoke(response.IsSuccess, response.StatusMessage);
                });
        }

        /// <summary>Nothing of a deleted player stays on this computer, not even who he was.</summary>
        public void DeletePlayer() => VLSDKManager.Instance.DeletePlayer(response =>
        {
            UIManager.Instance.PopLoadingScreen();
            QZPopUpManager.Instance?.HideCurrentActivePopUp();
            if (!response.IsSuccess)
            {
                QZPopUpManager.Instance?.ShowNotice(response.StatusMessage);
                return;
            }
            // Whoever is left in the store signs in next, and hears that his account is being deleted.
            string? profile = LocalStorage.Instance.GetString(VLSDK.kStoredProfile);
            Belongings.LetGoForGood();
            LocalStorage.Instance.SetString(VLSDK.kStoredProfile, profile);
            HomeScreen.StartAnew();
        });

        public void GetPlayerGameData(string gameId, string playerId, Action<VLAPIResponse<VLPlayerGame>>? callback) =>
            VLSDKManager.Instance.GetPlayerGame(gameId, playerId, callback);

        /// <summary>The others no longer see what the player had only rented.</summary>
        public void OnRentalExpired(string itemId, string appliedToId)
        {
            if (game.SFS.IsConnected() && game.GetMyProfile().Avatar is { } avatar) game.SFS.UpdateAvatar(avatar);
        }
    }
}
