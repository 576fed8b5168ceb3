using Api;
using QZ_MiniTasks;
using Tarsel.GameHub;

namespace Client;

/// <summary>Row of the settings that shows whether a platform account is linked, and signs in or out.</summary>
public sealed class QZSocialAccountSettingItem : Component
{
    [Field] Button loginButton = null!;
    [Field, Term] string loginTxtKey = "", loggedInTxtKey = "", logoutTxtKey = "";
    [Field] GameHubType hubType;

    bool allowLogout;

    public GameHubType SettingHubType => hubType;
    public bool IsLoggedIn => QZSocialAccountManager.IsPlayerLinkedToGameHub(hubType);

    static QZSocialAccountManager Accounts => QZSocialAccountManager.Instance;
    static GameHubManager? Hubs => GameHubManager.Instance;

    protected override void OnCreated() => loginButton.Tapped += OnLoginBtnTap;

    protected override void OnEnabled()
    {
        AddListeners();
        SetLoginBtn(IsLoggedIn);
    }

    protected override void OnDisabled() => RemoveListeners();

    public void Show(bool allowLogout)
    {
        this.allowLogout = allowLogout;
        Node.Active = true;
        SetLoginBtn(IsLoggedIn);
    }

    public void Hide() => Node.Active = false;

    public void AddListeners()
    {
        Accounts.OnPlayerLink += OnSocialAccountLink;
        Accounts.OnSocialLogoutError += ShowResult;
        Accounts.OnSocialLoginError += OnSocialLoginError;
        Accounts.OnSocialLogin += OnSocialLogin;
    }

    public void RemoveListeners()
    {
        Accounts.OnPlayerLink -= OnSocialAccountLink;
        Accounts.OnSocialLogoutError -= ShowResult;
        Accounts.OnSocialLoginError -= OnSocialLoginError;
        Accounts.OnSocialLogin -= OnSocialLogin;
    }

    public void SetLoginBtn(bool isLoggedIn)
    {
        string loggedInTerm = allowLogout ? logoutTxtKey : loggedInTxtKey;
        loginButton.Term = isLoggedIn ? loggedInTerm : loginTxtKey;
        ShowLoginBG(!isLoggedIn);
        EnableLoginBtn(!isLoggedIn || allowLogout);
    }

    public void EnableLoginBtn(bool value) => loginButton.Interactable = value;

    /// <summary>Sets whether the button stands out, which it does until the player has signed in.</summary>
    public void ShowLoginBG(bool value) => loginButton.Style = value ? "primary" : "quiet";

    void OnSocialAccountLink(ErrorCode errorCode, string errorMsg, GameHubType type) => ShowResult(errorMsg, type);
    void OnSocialLogin(bool isSuccess, string errorMsg, GameHubType type) => ShowResult(errorMsg, type);

    /// <summary>Called when a sign-in has failed. Shows no message, since most players have only changed their mind.</summary>
    void OnSocialLoginError(string errorMsg, GameHubType type) => ShowResult(message: "", type);

    void ShowResult(string message, GameHubType type)
    {
        if (type != hubType) return;
        SetLoginBtn(IsLoggedIn);
        if (message.Length > 0) QZPopUpManager.Instance?.ShowNotice(message);
    }

    void OnLoginBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (IsLoggedIn) AskToLogout();
        else if (Hubs?.IsGameHubAccountAvailable(hubType) != true) ShowAccountNotSetUpAlert();
        else
        {
            Accounts.DidRequestSocialLogin = true;
            Hubs.Authenticate(hubType, callNetworkConnectionMethod: false);
        }
    }

    /// <summary>
    /// Asks before the player signs out, since the account can then only be opened with its key. Staying is the positive answer, as in the question whether to
    /// quit a match.
    /// </summary>
    void AskToLogout() => QZPopUpManager.Instance?.ShowDefaultAlertDialog(ScriptLocalization.Get("SIGN_OUT_INFO"),
        onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: QZ_UI_Screen_Strings.NO,
        onClickOfNegBtn: SignOut, negBtnText: QZ_UI_Screen_Strings.YES);

    void SignOut() => Hubs?.Logout(hubType, callNetworkConnectionMethod: false);

    void ShowAccountNotSetUpAlert()
    {
        string term = hubType switch
        {
            GameHubType.GameCenter => "GC_ACCOUNT_NOT_SET",
            GameHubType.AppleSignIn => "APPLE_ID_ACCOUNT_NOT_SET",
            _ => "GP_ACCOUNT_NOT_SET",
        };
        TarselNativeAlertUtils.ShowAlert(QZ_UI_Screen_Strings.ALERT, ScriptLocalization.Get(term), QZ_UI_Screen_Strings.OK_NORMALCASE);
    }
}
