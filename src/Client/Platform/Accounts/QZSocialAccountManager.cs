using Api;
using Quorrels.UI.Screens;
using Tarsel.GameHub;

namespace Client;

/// <summary>The outcome of a link or a change of accounts; the message is for the player.</summary>
public delegate void OnPlayerLinkDel(ErrorCode errorCode, string errorMsg, GameHubType gameHubType);

public delegate void OnSocialLoginDel(bool isSuccess, string errorMsg, GameHubType gameHubType);

public delegate void OnSocialLoginErrorDel(string errorMsg, GameHubType gameHubType);

/// <summary>Changes the account that plays on this computer, and lets platform accounts open it on others.</summary>
public sealed class QZSocialAccountManager
{
    const string LoggedInToPlatformHubKey = "hub_sign_in", didSeeSocialAccountLoginKey = "hub_popup_shw";
    const float kRetryAfter = 10;

    public static QZSocialAccountManager Instance { get; } = new();

    public event OnPlayerLinkDel? OnPlayerLink;
    public event OnSocialLoginDel? OnSocialLogin;

    /// <summary>The player asked to be signed in, in vain.</summary>
    public event OnSocialLoginErrorDel? OnSocialLoginError;

    /// <summary>He could not be signed out, or no new player could be made after it.</summary>
    public event OnSocialLoginErrorDel? OnSocialLogoutError;

    /// <summary>NONE unless a platform account waits to be linked.</summary>
    public SocialPlatformLoginType SocialLoginType { get; private set; }

    /// <summary>Set by who sends the player to sign in because he asked for it.</summary>
    public bool DidRequestSocialLogin { get; set; }

    /// <summary>A platform account opens the player's own on other computers.</summary>
    public static bool IsPlatformGameHubLinked => VLSDKManager.CurrentPlayer?.IsProfileIdentityLinked(GetSocialProfileType(GameHubType.GooglePlay)) ?? false;

    static GameHubManager? Hubs => GameHubManager.Instance;

    /// <summary>The platform whose account was linked last.</summary>
    static GameHubType LoggedInPlatformHub
    {
        get => (GameHubType)LocalStorage.Instance.GetIntOrDefault(LoggedInToPlatformHubKey);
        set => LocalStorage.Instance.SetInt(LoggedInToPlatformHubKey, (int)value);
    }

    /// <summary>The player has been asked once, and is not asked again by himself.</summary>
    static bool DidSeeSocialAccountLogin
    {
        get => LocalStorage.Instance.GetBoolOrDefault(didSeeSocialAccountLoginKey);
        set => LocalStorage.Instance.SetBool(didSeeSocialAccountLoginKey, value);
    }

    public void Init(Node listener) =>
        GameHubManager.Init(listener, OnSocialHubLogin, OnSocialHubLogout, null, initHubsImmediately: true, supportFBLogin: true);

    /// <summary>After each sign-in to the server: signs in to the platform too, where that needs no question or is wanted.</summary>
    public void SetupSocialAccount(Action? onSetupCancelled, bool isForce)
    {
        if (SocialLoginType != SocialPlatformLoginType.NONE)
        {
            LinkSocialAccount(GameHubType.None);
            return;
        }
        if (!isForce && !DidSeeSocialAccountLogin && !GameSettingsManager.ConfigDetails.AllowAutoSocialLogin && !IsPlatformGameHubLinked)
        {
            onSetupCancelled?.Invoke();
            return;
        }
        if (isForce || !DidSeeSocialAccountLogin || LoggedInPlatformHub != GameHubType.None) LoginToSocialAccount();
    }

    public void LoginToSocialAccount()
    {
        bool isFirst = SocialLoginType == SocialPlatformLoginType.NONE && GameSettingsManager.ConfigDetails.AllowAutoSocialLogin && !DidSeeSocialAccountLogin;
        if (Hubs is not { } hubs || !(isFirst || IsPlatformGameHubLinked || hubs.GetGameHub(GameHubType.Facebook) is { DidManualLink: true })) return;
        hubs.Authenticate(hubs.GetPlatformSpecificGameHubType(), false);
        DidSeeSocialAccountLogin = true;
    }

    /// <summary>Lets the account of a platform open the player's. If it opens another one already, he may change to that.</summary>
    /// <param name="gameHubType">None: the platform that is signed in.</param>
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
                if (GamesPlatform.Instance.IsKeyTyped) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("KEY_WAS_NEW"));
                OnLinked(hub);
            }
            else if (response.ResponseStatus.Code == ErrorCode.PlayerRegisterprofileAlreadyRegistered) AskToSwitch(response.profile, hub);
            else OnPlayerLink?.Invoke(response.ResponseStatus.Code, ScriptLocalization.Get("ACCOUNT_LINK_ERROR"), hub.HubType);
        }, VLSDKManager.CurrentPlayer?.userName ?? "", user.userName);
    }

    /// <summary>Goes on as the player whom the platform's account opens.</summary>
    public void SwitchPlayerAccount(AbstractGameHub abstractGameHub)
    {
        SocialLoginType = SocialPlatformLoginType.NONE;
        if (abstractGameHub.GetLocalUser() is not { } user) return;
        string before = VLSDKManager.PlayerId;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.RestorePlayer(user.id, GetSocialProfileType(abstractGameHub.HubType), (success, _, _) =>
        {
            UIManager.Instance.PopLoadingScreen();
            // He is signed in also when only his record got lost on the way: the boot picture fetches that.
            bool isAnother = VLSDKManager.PlayerId != before;
            if (isAnother) OnNewProfileLoaded(wasPlaying: true);
            if (success || isAnother) OnLinked(abstractGameHub);
            else OnPlayerLink?.Invoke(ErrorCode.PlayerRestoreprofileSessionFailed, ScriptLocalization.Get("SIGN_IN_FAILED"), abstractGameHub.HubType);
        }, GamesPlatform.Instance.Proof);
    }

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
            bool isAnother = VLSDKManager.PlayerId != before;
            if (isAnother)
            {
                DidSeeSocialAccountLogin = true;
                OnNewProfileLoaded(wasPlaying);
            }
            callback?.Invoke(registration.IsSuccess || isAnother);
        });
    }

    /// <summary>Who signs out leaves his account behind and goes on as a new player.</summary>
    public void LogoutOfSocialAccount() => Hubs?.Logout(LoggedInPlatformHub, false);

    public async Task RetryLogout()
    {
        await Clock.Delay(kRetryAfter);
        LogoutOfSocialAccount();
    }

    /// <summary>Who is signed in to that platform is the one whom the player's account knows.</summary>
    public static bool IsPlayerLinkedToGameHub(GameHubType hubType) => Hubs?.GetGameHub(hubType)?.GetLocalUser() is { } user
        && (VLSDKManager.CurrentPlayer?.IsProfileLinked(GetSocialProfileType(hubType), user.id) ?? false);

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
        OnSocialLogin?.Invoke(success, "", gameHubType);
    }

    void OnSignedIn(GameHubType gameHubType, GameHubLocalUser user)
    {
        DidSeeSocialAccountLogin = true;
        SocialLoginType = DidRequestSocialLogin ? SocialPlatformLoginType.USER_REQUEST : SocialPlatformLoginType.AUTO;
        var type = GetSocialProfileType(gameHubType);
        bool isLinked = VLSDKManager.CurrentPlayer?.IsProfileLinked(type, user.id) ?? false;
        if (VLSDKManager.IsExistingPlayer && !isLinked)
        {
            LinkSocialAccount(gameHubType);
            return;
        }
        LoggedInPlatformHub = gameHubType;
        if (isLinked) OnPlayerLink?.Invoke(ErrorCode.Success, "", gameHubType);
        else if (VLSDKManager.CurrentPlayer?.IsProfileIdentityLinked(type) ?? false)
            OnPlayerLink?.Invoke(ErrorCode.UnknownError, "Profile is already linked to a different profile", gameHubType);
    }

    void OnSocialHubLogout(bool success, GameHubType gameHubType)
    {
        SocialLoginType = SocialPlatformLoginType.NONE;
        if (success) SetupFreshAccount(OnDone);
        else OnDone(false);

        void OnDone(bool isDone)
        {
            if (!isDone) OnSocialLogoutError?.Invoke(ScriptLocalization.Get("SIGN_OUT_FAILED"), gameHubType);
        }
    }

    AbstractGameHub? HubToLink(GameHubType type) => type != GameHubType.None ? Hubs?.GetGameHub(type)
        : Hubs?.GetGameHub(GameHubType.Facebook) is { DidManualLink: true } network ? network : Hubs?.GetPlatformSpecificGameHub();

    void OnLinked(AbstractGameHub hub)
    {
        LoggedInPlatformHub = hub.HubType;
        if (hub.AllowManualLink) hub.DidManualLink = true;
        OnPlayerLink?.Invoke(ErrorCode.Success, "", hub.HubType);
    }

    void AskToSwitch(VLPlayerProfile? owner, AbstractGameHub hub) => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        ScriptLocalization.Format("SOCIAL_ACC_RESTORE", hub.HubName, Label.Escape((owner ?? VLSDKManager.CurrentPlayer)?.displayName ?? ""))
            + (IsPlatformGameHubLinked ? "" : $"\n{ScriptLocalization.Get("SWITCH_LEAVES_PLAYER")}"),
        onClickOfPosBtn: () => DidSeeSocialAccountLogin = true, posBtnText: QZ_UI_Screen_Strings.NO,
        onClickOfNegBtn: () => SwitchPlayerAccount(hub), negBtnText: QZ_UI_Screen_Strings.YES);

    static void OnNewProfileLoaded(bool wasPlaying)
    {
        // Else the boot picture is there already, and has a start to finish.
        if (!wasPlaying) return;
        // Whoever changes accounts has had his first lesson, also who signs out to use another key.
        GameManager.GetInstance().ProfileManager.IsFirstTimeTutorialShowed = true;
        HomeScreen.StartAnew();
    }
}
