using Api;
using Quorrels.UI.Screens;
using Tarsel.GameHub;

namespace Client;

/// <summary>Reports the result of linking an account or switching to one. The message is for the player.</summary>
public delegate void OnPlayerLinkDel(ErrorCode errorCode, string errorMsg, GameHubType gameHubType);

public delegate void OnSocialLoginDel(bool isSuccess, string errorMsg, GameHubType gameHubType);

public delegate void OnSocialLoginErrorDel(string errorMsg, GameHubType gameHubType);

/// <summary>Links platform accounts, which open the player's account on other computers, and switches to another account.</summary>
public sealed class QZSocialAccountManager
{
    const string LoggedInToPlatformHubKey = "hub_sign_in", didSeeSocialAccountLoginKey = "hub_popup_shw";
    const float kRetryDelay = 10;

    public static QZSocialAccountManager Instance { get; } = new();

    public event OnPlayerLinkDel? OnPlayerLink;
    public event OnSocialLoginDel? OnSocialLogin;

    /// <summary>Raised when a sign-in that the player had asked for has failed.</summary>
    public event OnSocialLoginErrorDel? OnSocialLoginError;

    /// <summary>Raised when the player couldn't be signed out, or when no new player could be created afterwards.</summary>
    public event OnSocialLoginErrorDel? OnSocialLogoutError;

    /// <summary>How the player signed in to a platform. NONE if they aren't signed in, and after an attempt to link the account.</summary>
    public SocialPlatformLoginType SocialLoginType { get; private set; }

    /// <summary>True from the moment the player asks to sign in until that has succeeded or failed.</summary>
    public bool DidRequestSocialLogin { get; set; }

    /// <summary>
    /// True if the player is linked to an account of the games platform. With the key of that account, they can sign in as the same player on other computers.
    /// </summary>
    public static bool IsPlatformGameHubLinked => VLSDKManager.CurrentPlayer?.IsProfileIdentityLinked(GetSocialProfileType(GameHubType.GooglePlay)) ?? false;

    static GameHubManager? Hubs => GameHubManager.Instance;

    /// <summary>The platform whose account was last linked or used to sign in.</summary>
    static GameHubType LoggedInPlatformHub
    {
        get => (GameHubType)LocalStorage.Instance.GetIntOrDefault(LoggedInToPlatformHubKey);
        set => LocalStorage.Instance.SetInt(LoggedInToPlatformHubKey, (int)value);
    }

    /// <summary>True once the player is no longer asked automatically to sign in.</summary>
    static bool DidSeeSocialAccountLogin
    {
        get => LocalStorage.Instance.GetBoolOrDefault(didSeeSocialAccountLoginKey);
        set => LocalStorage.Instance.SetBool(didSeeSocialAccountLoginKey, value);
    }

    public void Init(Node listener) =>
        GameHubManager.Init(listener, OnSocialHubLogin, OnSocialHubLogout, networkNotReachableEvent: null, initHubsImmediately: true, supportFBLogin: true);

    /// <summary>
    /// Called after the sign-in to the server. Signs in to the platform if an account is linked, or if the player may be asked for one. If the player is
    /// already signed in to a platform, links that account.
    /// </summary>
    /// <param name="isForce">True to sign in to a linked account even if the player was asked before and didn't sign in.</param>
    public void SetupSocialAccount(Action? onSetupCancelled, bool isForce)
    {
        if (SocialLoginType != SocialPlatformLoginType.NONE)
        {
            // None stands for the default platform.
            LinkSocialAccount(GameHubType.None);
            return;
        }
        if (DidSeeSocialAccountLogin)
        {
            // Players who were asked before and didn't sign in are left alone, unless the sign-in is forced.
            bool didSignIn = LoggedInPlatformHub != GameHubType.None;
            if (isForce || didSignIn) LoginToSocialAccount();
            return;
        }
        bool maySignIn = isForce || GameSettingsManager.ConfigDetails.AllowAutoSocialLogin || IsPlatformGameHubLinked;
        if (maySignIn) LoginToSocialAccount();
        else onSetupCancelled?.Invoke();
    }

    /// <summary>Signs in to the platform if an account is linked, or if the player may be asked for one and hasn't been asked before.</summary>
    public void LoginToSocialAccount()
    {
        if (Hubs is not { } hubs) return;
        bool isLinked = IsPlatformGameHubLinked || hubs.GetGameHub(GameHubType.Facebook) is { DidManualLink: true };
        if (!isLinked && !MayAskForAccount) return;
        hubs.Authenticate(hubs.GetPlatformSpecificGameHubType(), callNetworkConnectionMethod: false);
        DidSeeSocialAccountLogin = true;
    }

    /// <summary>True if a player without a linked account may be asked for one. That happens only once.</summary>
    bool MayAskForAccount =>
        SocialLoginType == SocialPlatformLoginType.NONE && !DidSeeSocialAccountLogin && GameSettingsManager.ConfigDetails.AllowAutoSocialLogin;

    /// <summary>Links a platform account to the player. If it already belongs to another player, offers to switch to that player.</summary>
    /// <param name="gameHubType">None for the default platform.</param>
    public void LinkSocialAccount(GameHubType gameHubType)
    {
        if (HubToLink(gameHubType) is not { } hub || hub.GetLocalUser() is not { } user) return;
        var type = GetSocialProfileType(hub.HubType);
        if (VLSDKManager.CurrentPlayer?.IsProfileLinked(type, user.id) ?? false)
        {
            OnLinked(hub);
            return;
        }
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.LinkProfileType(type, VLSDKManager.PlayerId, user.id, GamesPlatform.Instance.Proof, response =>
        {
            UIManager.Instance.PopLoadingScreen();
            SocialLoginType = SocialPlatformLoginType.NONE;
            if (response.IsSuccess)
            {
                // A player who types a key may expect that it already belongs to an account.
                if (GamesPlatform.Instance.IsKeyTyped) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("KEY_WAS_NEW"));
                OnLinked(hub);
            }
            else if (response.ResponseStatus.Code == ErrorCode.PlayerRegisterprofileAlreadyRegistered) AskToSwitch(response.profile, hub);
            else OnPlayerLink?.Invoke(response.ResponseStatus.Code, ScriptLocalization.Get("ACCOUNT_LINK_ERROR"), hub.HubType);
        }, userName: VLSDKManager.CurrentPlayer?.userName ?? "", displayName: user.userName);
    }

    /// <summary>Switches to the account that is linked to a platform account.</summary>
    public void SwitchPlayerAccount(AbstractGameHub abstractGameHub)
    {
        SocialLoginType = SocialPlatformLoginType.NONE;
        if (abstractGameHub.GetLocalUser() is not { } user) return;
        string previousPlayerId = VLSDKManager.PlayerId;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.RestorePlayer(user.id, GetSocialProfileType(abstractGameHub.HubType), (success, _, _) =>
        {
            UIManager.Instance.PopLoadingScreen();
            // If only the player's data couldn't be fetched, the player is signed in all the same. The loading screen fetches the data again.
            bool isAnother = VLSDKManager.PlayerId != previousPlayerId;
            if (isAnother) OnNewProfileLoaded(wasPlaying: true);
            if (success || isAnother) OnLinked(abstractGameHub);
            else OnPlayerLink?.Invoke(ErrorCode.PlayerRestoreprofileSessionFailed, ScriptLocalization.Get("SIGN_IN_FAILED"), abstractGameHub.HubType);
        }, GamesPlatform.Instance.Proof);
    }

    /// <summary>Leaves the current account and signs in with this device, usually as a new player.</summary>
    public void SetupFreshAccount(Action<bool>? callback)
    {
        string previousPlayerId = VLSDKManager.PlayerId;
        bool wasPlaying = VLSDKManager.IsPlayerLoggedIn;
        PlayerAccountErrorPopupManager.Close();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.RegisterWithDevice(GameSettingsManager.RandomNickName, registration =>
        {
            UIManager.Instance.PopLoadingScreen();
            bool isAnother = VLSDKManager.PlayerId != previousPlayerId;
            if (isAnother)
            {
                DidSeeSocialAccountLogin = true;
                OnNewProfileLoaded(wasPlaying);
            }
            callback?.Invoke(registration.IsSuccess || isAnother);
        });
    }

    /// <summary>Signs out of the platform. The player leaves the account and goes on as a new player.</summary>
    public void LogoutOfSocialAccount() => Hubs?.Logout(LoggedInPlatformHub, callNetworkConnectionMethod: false);

    public async Task RetryLogout()
    {
        await Clock.Delay(kRetryDelay);
        LogoutOfSocialAccount();
    }

    /// <summary>Whether the user who is signed in to the platform is linked to the player's account.</summary>
    public static bool IsPlayerLinkedToGameHub(GameHubType hubType)
    {
        if (Hubs?.GetGameHub(hubType)?.GetLocalUser() is not { } user) return false;
        return VLSDKManager.CurrentPlayer?.IsProfileLinked(GetSocialProfileType(hubType), user.id) ?? false;
    }

    public static VLProfileType GetSocialProfileType(GameHubType gameHubType) => gameHubType switch
    {
        GameHubType.GameCenter => VLProfileType.GAMECENTER,
        GameHubType.AppleSignIn => VLProfileType.APPLE_ID,
        GameHubType.GooglePlay => VLProfileType.GOOGLEPLAYER,
        GameHubType.Facebook => VLProfileType.FACEBOOK,
        _ => VLProfileType.DEVICE,
    };

    void OnSocialHubLogin(bool success, GameHubType gameHubType)
    {
        if (success && Hubs?.GetGameHub(gameHubType)?.GetLocalUser() is { id.Length: > 0 } user) OnSignedIn(gameHubType, user);
        else
        {
            SocialLoginType = SocialPlatformLoginType.NONE;
            if (DidRequestSocialLogin) OnSocialLoginError?.Invoke(ScriptLocalization.Get("ACCOUNT_LINK_ERROR"), gameHubType);
        }
        DidRequestSocialLogin = false;
        OnSocialLogin?.Invoke(success, errorMsg: "", gameHubType);
    }

    void OnSignedIn(GameHubType gameHubType, GameHubLocalUser user)
    {
        DidSeeSocialAccountLogin = true;
        SocialLoginType = DidRequestSocialLogin ? SocialPlatformLoginType.USER_REQUEST : SocialPlatformLoginType.AUTO;
        var type = GetSocialProfileType(gameHubType);
        bool isLinked = VLSDKManager.CurrentPlayer?.IsProfileLinked(type, user.id) ?? false;
        if (isLinked)
        {
            LoggedInPlatformHub = gameHubType;
            OnPlayerLink?.Invoke(ErrorCode.Success, errorMsg: "", gameHubType);
            return;
        }
        if (VLSDKManager.IsExistingPlayer)
        {
            LinkSocialAccount(gameHubType);
            return;
        }
        // The player's data hasn't been fetched yet, so nothing can be linked. But the profile may be known, and linked to another account of the platform.
        LoggedInPlatformHub = gameHubType;
        bool hasOtherAccount = VLSDKManager.CurrentPlayer?.IsProfileIdentityLinked(type) ?? false;
        if (hasOtherAccount) OnPlayerLink?.Invoke(ErrorCode.UnknownError, "Profile is already linked to a different profile", gameHubType);
    }

    void OnSocialHubLogout(bool success, GameHubType gameHubType)
    {
        SocialLoginType = SocialPlatformLoginType.NONE;
        if (success) SetupFreshAccount(ReportIfFailed);
        else ReportIfFailed(isSuccess: false);

        void ReportIfFailed(bool isSuccess)
        {
            if (!isSuccess) OnSocialLogoutError?.Invoke(ScriptLocalization.Get("SIGN_OUT_FAILED"), gameHubType);
        }
    }

    AbstractGameHub? HubToLink(GameHubType type)
    {
        if (type != GameHubType.None) return Hubs?.GetGameHub(type);
        if (Hubs?.GetGameHub(GameHubType.Facebook) is { DidManualLink: true } socialNetwork) return socialNetwork;
        return Hubs?.GetPlatformSpecificGameHub();
    }

    void OnLinked(AbstractGameHub hub)
    {
        LoggedInPlatformHub = hub.HubType;
        if (hub.AllowManualLink) hub.DidManualLink = true;
        OnPlayerLink?.Invoke(ErrorCode.Success, errorMsg: "", hub.HubType);
    }

    /// <param name="owner">The player to whom the platform account belongs. If the server doesn't say who it is, the current player's name is shown.</param>
    void AskToSwitch(VLPlayerProfile? owner, AbstractGameHub hub)
    {
        string ownerName = (owner ?? VLSDKManager.CurrentPlayer)?.displayName ?? "";
        string message = ScriptLocalization.Format("SOCIAL_ACC_RESTORE", hub.HubName, Label.Escape(ownerName));
        // If the current account isn't linked to the games platform, the player can't return to it after the switch.
        if (!IsPlatformGameHubLinked) message += $"\n{ScriptLocalization.Get("SWITCH_LEAVES_PLAYER")}";
        // YES is the negative button here, but the alert highlights it.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(message,
            onClickOfPosBtn: () => DidSeeSocialAccountLogin = true, posBtnText: QZ_UI_Screen_Strings.NO,
            onClickOfNegBtn: () => SwitchPlayerAccount(hub), negBtnText: QZ_UI_Screen_Strings.YES);
    }

    static void OnNewProfileLoaded(bool wasPlaying)
    {
        // If no player was signed in before, the game is still starting, and the loading screen opens the home screen.
        if (!wasPlaying) return;
        // Players who change accounts have seen the first tutorial, and so have players who sign out to use another key.
        GameManager.GetInstance().ProfileManager.IsFirstTimeTutorialShowed = true;
        HomeScreen.StartAnew();
    }
}
