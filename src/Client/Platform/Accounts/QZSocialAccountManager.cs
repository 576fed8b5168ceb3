using Api;

namespace Client;

/// <summary>Changes the account that plays on this computer, and opens it on others by a key.</summary>
public sealed class QZSocialAccountManager
{
    public static QZSocialAccountManager Instance { get; } = new();

    /// <summary>The player has got a key or lost it.</summary>
    public event Action? OnPlayerLink;

    /// <summary>The account can be opened on other computers.</summary>
    public static bool IsPlatformGameHubLinked => VLSDKManager.CurrentPlayer?.IsProfileIdentityLinked(VLProfileType.GOOGLEPLAYER) ?? false;

    /// <summary>Lets a key open the player's account. If it opens another one already, he may change to that.</summary>
    /// <param name="isTyped">The player expects that the key leads somewhere.</param>
    /// <param name="callback">Hears whether the key now opens the account that plays here.</param>
    public void LinkSocialAccount(AccountKey key, bool isTyped, Action<bool> callback)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.LinkProfileType(VLProfileType.GOOGLEPLAYER, VLSDKManager.PlayerId, key.Id, key.ProofFor(ServerTrust.Fingerprint), response =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (response.IsSuccess)
            {
                if (isTyped) Tell("KEY_WAS_NEW");
                OnPlayerLink?.Invoke();
            }
            else if (response.ResponseStatus.Code == ErrorCode.PlayerRegisterprofileAlreadyRegistered) AskToSwitch(response.profile?.displayName ?? "", key);
            else Tell("ACCOUNT_LINK_ERROR");
            callback(response.IsSuccess);
        }, "", "");
    }

    /// <summary>Who signs out leaves his account behind and goes on as a new player; only the key leads back.</summary>
    public void LogoutOfSocialAccount() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("SIGN_OUT_INFO"),
        onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.NO,
        onClickOfNegBtn: () => SetupFreshAccount(isDone =>
        {
            if (!isDone) Tell("SIGN_IN_FAILED");
        }), negBtnText: QZ_UI_Screen_Strings.YES);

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

    void AskToSwitch(string owner, AccountKey key) => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        ScriptLocalization.Format("SOCIAL_ACC_RESTORE", ScriptLocalization.Get("HUB_NAME"), Label.Escape(owner))
            + (IsPlatformGameHubLinked ? "" : $"\n{ScriptLocalization.Get("SWITCH_LEAVES_PLAYER")}"),
        onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.NO, onClickOfNegBtn: () => SwitchPlayerAccount(key), negBtnText: QZ_UI_Screen_Strings.YES);

    void SwitchPlayerAccount(AccountKey key)
    {
        string before = VLSDKManager.PlayerId;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.RestorePlayer(key.Id, VLProfileType.GOOGLEPLAYER, (success, _, profile) =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (!success || profile == null) Tell("SIGN_IN_FAILED");
            else if (profile.playerId != before) OnNewProfileLoaded(profile, wasPlaying: true);
            OnPlayerLink?.Invoke();
        }, key.ProofFor(ServerTrust.Fingerprint));
    }

    static void Tell(string term) => QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get(term));

    static void OnNewProfileLoaded(VLPlayerProfile profile, bool wasPlaying)
    {
        GameManager.GetInstance().SetupNewPlayer(profile);
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated?.Invoke(profile.displayName);
        // The boot picture has a start to finish before there is a home.
        if (wasPlaying)
            QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId) { shouldLeaveGameLobby = true });
    }
}
