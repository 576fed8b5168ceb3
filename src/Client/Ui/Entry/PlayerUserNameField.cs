using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The player's name badge: shows and changes the name, and counts the trophies of the last match.</summary>
public sealed partial class PlayerUserNameField : Component
{
    const string kUserNamePattern = "^[a-zA-Z0-9_#!@]+$";
    const int kShownCharacters = 10;
    const float kErrorTime = 1, kErrorFade = 0.5f, kJumpHeight = 10, kJumpTo = 15, kJumpTime = 0.6f;
    const int kJumps = 3;

    [Field] InputField mUserNameIp = null!;
    [Field] Label mUserNameTxt = null!;
    [Field] Label mErrorMessage = null!;
    [Field] FadeGroup mErrorBubble = null!;
    [Field] Graphic? mWrongLook;
    [Field] Button? m_playerProfileBtn;
    [Field] Button? m_playerTrophyBtn;
    [Field] Label? m_playerTrophyTxt;
    [Field] bool canAllowNavigation;
    [Field] bool canEditName = true;
    [Field] Node? m_editIcon;
    [Field] Image? mPlayerIcon;
    [Field] Particles? trophyNegativeEffect;
    [Field] CollectionItem? trophyCollection;

    int mMaxDisplayedCharacters = kShownCharacters;
    Vector2 initialPlace;
    Routine? counter;

    [GeneratedRegex(kUserNamePattern)]
    private static partial Regex AllowedName();

    protected override void OnFirstFrame()
    {
        initialPlace = mUserNameIp.Node.Position;
        mUserNameIp.Hint = USERNAME_PLACE_HOLDER;
        mErrorBubble.Node.Active = false;
    }

    protected override void OnEnabled()
    {
        mUserNameIp.Ended += SaveName;
        if (m_playerProfileBtn != null) m_playerProfileBtn.Tapped += OpenProfile;
        if (m_playerTrophyBtn != null) m_playerTrophyBtn.Tapped += OpenLeagueRoad;
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated += OnNameUpdated;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated += SetOrUpdatePlayerTrophies;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += SetPlayerAvatarIcon;
    }

    protected override void OnDisabled()
    {
        mUserNameIp.Ended -= SaveName;
        if (m_playerProfileBtn != null) m_playerProfileBtn.Tapped -= OpenProfile;
        if (m_playerTrophyBtn != null) m_playerTrophyBtn.Tapped -= OpenLeagueRoad;
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated -= OnNameUpdated;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated -= SetOrUpdatePlayerTrophies;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= SetPlayerAvatarIcon;
    }

    // The full name while it is edited, else the short one.
    protected override void OnFrame()
    {
        mUserNameIp.Label.Node.Active = mUserNameIp.IsFocused;
        mUserNameTxt.Alpha = mUserNameIp.IsFocused ? 0 : 1;
        if (m_editIcon != null) m_editIcon.Active = mUserNameIp.Interactable && !mUserNameIp.IsFocused;
    }

    public void InitializeUserNameField(string? errorText = null, int maxDisplayedCharacters = kShownCharacters)
    {
        mMaxDisplayedCharacters = maxDisplayedCharacters;
        if (errorText != null) mErrorMessage.Text = errorText;
        SetUserNameText();
        mUserNameIp.Interactable = canEditName;
        SetOrUpdatePlayerTrophies();
    }

    public string GetInputText() => mUserNameIp.Text;

    public void SetUserNameText()
    {
        var name = GameManager.GetInstance().GetMyProfile()?.Avatar?.DisplayName ?? "";
        mUserNameIp.SetSilently(name);
        UpdateNameText(name);
    }

    /// <summary>The portrait of the hero that the player has chosen.</summary>
    public void SetPlayerAvatarIcon()
    {
        var hero = GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.GetCurrentHero();
        if (hero?.HeroAvatar is { } avatar) IconManager.Instance.SetHeroIcon(mPlayerIcon, avatar.Image, isProfile: true);
    }

    public bool IsValidNameInput()
    {
        if (Check(mUserNameIp.Text, MaxNameLength) is not { } error) return true;
        ShowError(error);
        return false;
    }

    /// <summary>Null for a name that may be used.</summary>
    public static QZUserNameErrorType? Check(string name, int maxLength) =>
        name.Length == 0 ? QZUserNameErrorType.eNameEmpty
        : name.Length > maxLength ? QZUserNameErrorType.eLengthExecced
        : AllowedName().IsMatch(name) && name[^1] != '\n' ? null
        : QZUserNameErrorType.eInvalidCharacters;

    static int MaxNameLength => GameSettingsManager.ConfigDetails.MaxNameLength;

    void ShowError(QZUserNameErrorType error)
    {
        mErrorMessage.Text = error switch
        {
            QZUserNameErrorType.eNameEmpty => USERNAME_EMPTY_ERROR,
            QZUserNameErrorType.eLengthExecced => string.Format(CultureInfo.InvariantCulture, MAX_CHARACTER_ERROR, MaxNameLength),
            _ => INVALID_CHARACTER_ERROR,
        };
        Tween.StopAll(mErrorBubble.Node);
        mErrorBubble.Node.Active = true;
        mErrorBubble.Alpha = 1;
        mErrorBubble.FadeTo(0, kErrorFade).After(kErrorTime).OnEnd(() => mErrorBubble.Node.Active = false);
        if (mWrongLook != null) mWrongLook.Node.Active = true;
        var field = mUserNameIp.Node;
        Tween.StopAll(field);
        field.Position = initialPlace;
        field.JumpTo(initialPlace + new Vector2(0, kJumpTo), kJumpHeight, kJumps, kJumpTime).OnEnd(() =>
        {
            field.Position = initialPlace;
            if (mWrongLook != null) mWrongLook.Node.Active = false;
        });
    }

    void UpdateNameText(string name) => mUserNameTxt.Text =
        Label.Escape(name.Length > mMaxDisplayedCharacters ? name[..mMaxDisplayedCharacters] + ".." : name);

    void SaveName(string name)
    {
        if (!IsValidNameInput())
        {
            SetUserNameText();
            return;
        }
        UIManager.Instance.PushLoadingScreen(false, Protocol.Rooms.GameMap.NONE, LoadingType.DefaultLoading);
        GameManager.GetInstance().UpdateName(name, (success, _) =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (success)
            {
                QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated?.Invoke(name);
                return;
            }
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(ErrorMessages.GENERIC_ERROR_MESSAGE, onClickOfPosBtn: () => { }, posBtnText: OK);
            if (this.IsAlive()) SetUserNameText();
        });
    }

    void OnNameUpdated(string name) => SetUserNameText();

    public void SetOrUpdatePlayerTrophies()
    {
        if (m_playerTrophyTxt == null) return;
        var player = GameManager.GetInstance().ProfileManager;
        int trophies = new ProfileStats(VLSDKManager.CurrentPlayerGame).GetTrophies(), change = player.LastMatchTrophyCount;
        ShowTrophies(trophies - change);
        if (change == 0) return;
        player.LastMatchTrophyCount = 0;
        Stop(counter);
        counter = Run(Count(trophies - change, trophies));
    }

    IEnumerator Count(int from, int to)
    {
        yield return null;
        if (from < to)
        {
            if (trophyCollection != null) trophyCollection.CollectItem(to - from, () => ShowTrophies(++from));
            else ShowTrophies(to);
            yield break;
        }
        var text = m_playerTrophyTxt!;
        float step = 1f / (from - to);
        text.Color = new Color(1, 0, 0);
        for (int shown = from - 1; shown >= to; shown--)
        {
            trophyNegativeEffect?.Play();
            Tween.Row(text.Node.ScaleTo(0.9f, 0.9f, step / 2), text.Node.ScaleTo(1.3f, 1.3f, step / 2));
            ShowTrophies(shown);
            yield return Wait.Seconds(step);
        }
        trophyNegativeEffect?.Stop();
        text.Color = Color.White;
        text.Node.Scale = Vector2.One;
    }

    void ShowTrophies(int trophies) => m_playerTrophyTxt!.Text = trophies.ToString(CultureInfo.InvariantCulture);

    void OpenProfile()
    {
        if (!canAllowNavigation) return;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_playerProfileBtn!.Node.Parent!, AudioClipHandler.ClickDefault, () =>
        {
            Action open = () => UIManager.Instance.QueuePush(ScreenId.PlayerProfileScreenId);
            if (GameActionManager.ScreenFaderAction.FadeInOut is { } fade) fade(open);
            else open();
        });
    }

    static void OpenLeagueRoad() => UIManager.Instance.QueuePush(ScreenId.LegaueRewardScreen);
}
