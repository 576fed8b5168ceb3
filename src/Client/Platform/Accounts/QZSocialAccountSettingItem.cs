namespace Client;

/// <summary>The row of the settings that says whether other computers can open the account.</summary>
public sealed class QZSocialAccountSettingItem : Component
{
    [Field] Button loginButton = null!;
    [Field, Term] string loginTxtKey = "", loggedInTxtKey = "", logoutTxtKey = "";

    bool allowLogout;

    static QZSocialAccountManager Accounts => QZSocialAccountManager.Instance;

    protected override void OnCreated() => loginButton.Tapped += OnLoginBtnTap;

    protected override void OnEnabled()
    {
        Accounts.OnPlayerLink += SetLoginBtn;
        SetLoginBtn();
    }

    protected override void OnDisabled() => Accounts.OnPlayerLink -= SetLoginBtn;

    public void Show(bool allowLogout)
    {
        this.allowLogout = allowLogout;
        SetLoginBtn();
    }

    void SetLoginBtn()
    {
        bool isLinked = QZSocialAccountManager.IsPlatformGameHubLinked;
        loginButton.Term = !isLinked ? loginTxtKey : allowLogout ? logoutTxtKey : loggedInTxtKey;
        loginButton.Style = isLinked ? "quiet" : "primary";
        loginButton.Interactable = !isLinked || allowLogout;
    }

    void OnLoginBtnTap()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (QZSocialAccountManager.IsPlatformGameHubLinked) Accounts.LogoutOfSocialAccount();
        else GamesAccountPopup.Open();
    }
}
