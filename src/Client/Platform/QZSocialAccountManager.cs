namespace Client;

/// <summary>Changes the account that plays on this computer.</summary>
public sealed class QZSocialAccountManager
{
    public static QZSocialAccountManager Instance { get; } = new();

    /// <summary>Registers this device anew; nothing of the player before stays on it.</summary>
    public void SetupFreshAccount(Action<bool>? callback)
    {
        string before = VLSDKManager.PlayerId;
        bool wasPlaying = VLSDKManager.IsPlayerLoggedIn;
        PlayerAccountErrorPopupManager.Close();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.RegisterWithDevice(GameSettingsManager.RandomNickName, registration =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (registration is { IsSuccess: true, profile: { } profile } && profile.playerId != before) OnNewProfileLoaded(profile, wasPlaying);
            callback?.Invoke(registration.IsSuccess);
        });
    }

    static void OnNewProfileLoaded(VLPlayerProfile profile, bool wasPlaying)
    {
        GameManager.GetInstance().SetupNewPlayer(profile);
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated?.Invoke(profile.displayName);
        // The boot picture has a start to finish before there is a home.
        if (wasPlaying)
            QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId) { shouldLeaveGameLobby = true });
    }
}
