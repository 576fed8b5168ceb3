using System.Collections;
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The player's name badge: shows and changes the name, and counts the trophies of the last match.</summary>
public sealed class PlayerUserNameField : Component
{
    public const string kEntryLocation = "Login Screen";

    /// <summary>A field takes so many times the longest name.</summary>
    public const int kMuchTooLong = 10;

    const string kOptionsLocation = "Match Type Selection Screen", kImmunityItem = KnownItems.TrophyGuard;
    const int kShownCharacters = 10;
    const float kErrorTime = 1, kErrorFade = 0.5f, kJumpHeight = 10, kJumpTo = 15, kJumpTime = 0.6f;
    const int kJumps = 3;

    [Field] InputField mUserNameIp = null!;
    [Field] Label mUserNameTxt = null!;
    [Field] Label mErrorMessage = null!;
    [Field] FadeGroup mErrorBubble = null!;
    [Field] Button? m_playerProfileBtn;
    [Field] Button? m_playerTrophyBtn;
    [Field] Label? m_playerTrophyTxt;
    [Field] bool canAllowNavigation;
    [Field] bool canEditName = true;
    [Field] Node? m_editIcon;
    [Field] Image? mPlayerIcon;
    [Field] Image? mPlayerFrame;
    [Field] Skeleton? mPlayerAvatar;
    [Field] TrophyLeagueScript? trophyLeague;
    [Field] Node? m_trophyImmunityObj;
    [Field] EventCountDownTimer? m_trophyImmunity;
    [Field] Particles? trophyNegativeEffect;
    [Field] CollectionItem? trophyCollection;

    int mMaxDisplayedCharacters = kShownCharacters;
    int maxUserNameLength = 16;
    bool isEditing, mIsRefused;
    float mRestAlpha;
    Vector2 initialPlace;
    Routine? counter;

    protected override void OnCreated()
    {
        maxUserNameLength = GameSettingsManager.ConfigDetails.MaxNameLength;
        mUserNameIp.Limit = kMuchTooLong * maxUserNameLength; // who types too much is told so
        mRestAlpha = mUserNameIp.Alpha;
    }

    protected override void OnFirstFrame()
    {
        initialPlace = mUserNameIp.Node.Position;
        OnLocalize();
        mErrorBubble.Node.Active = false;
    }

    protected override void OnEnabled()
    {
        isEditing = mIsRefused = mUserNameIp.IsWrong = false;
        Texts.Changed += OnLocalize;
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        mUserNameIp.Ended += SaveName;
        mUserNameIp.Cancelled += TakeBack;
        if (m_playerProfileBtn != null) m_playerProfileBtn.Tapped += OpenProfile;
        if (m_playerTrophyBtn != null) m_playerTrophyBtn.Tapped += OpenLeagueRoad;
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated += OnNameUpdated;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated += SetOrUpdatePlayerTrophies;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += SetPlayerAvatarIcon;
        SetPlayerAvatarIcon();
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= OnLocalize;
        GameActionManager.SDKActions.OnPlayerGameFetched -= OnPlayerGameFetched;
        mUserNameIp.Ended -= SaveName;
        mUserNameIp.Cancelled -= TakeBack;
        if (m_playerProfileBtn != null) m_playerProfileBtn.Tapped -= OpenProfile;
        if (m_playerTrophyBtn != null) m_playerTrophyBtn.Tapped -= OpenLeagueRoad;
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated -= OnNameUpdated;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated -= SetOrUpdatePlayerTrophies;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= SetPlayerAvatarIcon;
    }

    // The full name while it is edited, and a refused one until it is mended; else the short one.
    protected override void OnFrame()
    {
        if (mUserNameIp.IsFocused && !isEditing) LogEditing();
        isEditing = mUserNameIp.IsFocused;
        if (isEditing && mIsRefused) Accept();
        bool isOpen = isEditing || mIsRefused;
        mUserNameIp.Label.Node.Active = isOpen;
        mUserNameIp.Alpha = isOpen ? 1 : mRestAlpha;
        mUserNameTxt.Alpha = isOpen ? 0 : 1;
        if (m_editIcon != null) m_editIcon.Active = mUserNameIp.Interactable && !isOpen;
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
        var hero = GameManager.GetInstance().CurrentHero;
        if (hero?.HeroAvatar is not { } avatar) return;
        if (mPlayerIcon != null) IconManager.Instance.SetHeroIcon(mPlayerIcon, avatar.Image, isProfile: true);
        else if (mPlayerAvatar != null) GameManager.GetInstance().SetInitialPlayerAvatar(mPlayerAvatar, "idle", false);
    }

    public bool IsValidNameInput()
    {
        if (Check(mUserNameIp.Text, maxUserNameLength) is not { } error) return true;
        ShowError(error);
        return false;
    }

    /// <summary>Null for a name that may be used.</summary>
    public static QZUserNameErrorType? Check(string name, int maxLength) =>
        name.Length == 0 ? QZUserNameErrorType.eNameEmpty
        : name.Length > maxLength ? QZUserNameErrorType.eLengthExecced
        : MatchRules.Of<AccountRules>().Names.Allows(name) ? null
        : QZUserNameErrorType.eInvalidCharacters;

    public static void ShowMyProfile() =>
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(true, VLSDKManager.CurrentPlayerGame));

    void OnLocalize() => mUserNameIp.Hint = USERNAME_PLACE_HOLDER;

    void OnPlayerGameFetched(VLPlayerGame _)
    {
        SetPlayerAvatarIcon();
        ShowFrame();
    }

    static void LogEditing()
    {
        var screen = UIManager.Instance.GetTopScreen()?.id;
        QZGameAnalyticsDataHandler.SendFTUEEvents("Username_Tapped");
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("enter_username",
            screen == ScreenId.MainEntryScreenId ? kEntryLocation : screen == ScreenId.GameOptionScreenId ? kOptionsLocation : "");
    }

    void ShowError(QZUserNameErrorType error)
    {
        mErrorMessage.Text = error switch
        {
            QZUserNameErrorType.eNameEmpty => USERNAME_EMPTY_ERROR,
            QZUserNameErrorType.eLengthExecced => string.Format(CultureInfo.InvariantCulture, MAX_CHARACTER_ERROR, maxUserNameLength),
            _ => INVALID_CHARACTER_ERROR,
        };
        Tween.StopAll(mErrorBubble.Node);
        mErrorBubble.Node.Active = true;
        mErrorBubble.Alpha = 1;
        mErrorBubble.FadeTo(0, kErrorFade).After(kErrorTime).OnEnd(() => mErrorBubble.Node.Active = false);
        mUserNameIp.IsWrong = true;
        var field = mUserNameIp.Node;
        Tween.StopAll(field);
        field.Position = initialPlace;
        field.JumpTo(initialPlace + new Vector2(0, kJumpTo), kJumpHeight, kJumps, kJumpTime).OnEnd(() =>
        {
            field.Position = initialPlace;
            mUserNameIp.IsWrong = mIsRefused;
        });
    }

    void UpdateNameText(string name) => mUserNameTxt.Text =
        Label.Escape(name.Length > mMaxDisplayedCharacters ? Util.Cut(name, mMaxDisplayedCharacters) + ".." : name);

    void SaveName(string name)
    {
        if (Check(name, maxUserNameLength) is { } error)
        {
            // it stays, with its reason, so that he can mend it
            ShowError(error);
            mIsRefused = true;
            QZ_AndroidBackKeyManager.AddState(new(null, mErrorBubble.Node, mGoBack: TakeBack));
            Tween.StopAll(mErrorBubble.Node);
            mErrorBubble.Alpha = 1;
            return;
        }
        UIManager.Instance.PushLoadingScreen(isScene: false);
        GameManager.GetInstance().UpdateName(name, (success, _) =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (success)
            {
                QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated?.Invoke(name);
                return;
            }
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            if (this.IsAlive()) SetUserNameText();
        });
    }

    void OnNameUpdated(string name) => SetUserNameText();

    void Accept()
    {
        mIsRefused = mUserNameIp.IsWrong = false;
        mErrorBubble.Node.Active = false;
    }

    /// <summary>Escape: he keeps the name that he had.</summary>
    void TakeBack()
    {
        QZ_AndroidBackKeyManager.TakePress();
        Accept();
        SetUserNameText();
    }

    public void SetOrUpdatePlayerTrophies()
    {
        if (m_playerTrophyTxt != null) ShowLeague(ProfileStats.Mine);
        var immunity = GameManager.GetInstance().GetAppliedRewardMode(kImmunityItem);
        // the record may be older than its end
        bool isGuarded = immunity != null && immunity.ExpiryTime > VLSDKManager.ServerTimestamp;
        m_trophyImmunityObj?.Active = isGuarded;
        m_trophyImmunity?.Ended = () => m_trophyImmunityObj?.Active = false;
        if (isGuarded) m_trophyImmunity?.SetEventCountDownTimer(immunity!.ExpiryTime, " ");
        ShowFrame();
    }

    /// <summary>The best one that he has won.</summary>
    void ShowFrame()
    {
        if (mPlayerFrame == null) return;
        mPlayerFrame.Sprite = IconManager.Instance.GetProfileFrame();
        mPlayerFrame.Node.Active = mPlayerFrame.Sprite != null;
    }

    /// <summary>The trophies of the last match fly to their counter.</summary>
    public bool IsCollecting => trophyCollection is { IsFlying: true } || counter is { IsRunning: true };

    void ShowLeague(ProfileStats stats)
    {
        var player = GameManager.GetInstance().ProfileManager;
        int trophies = stats.GetTrophies(), change = player.LastMatchTrophyCount;
        int league = stats.GetTrophyLeague(), division = stats.GetTrophyLeagueDivision();
        // the new shield comes with its ceremony; within the lowest league there is none
        if (TrophyLevelUpScript.WhenDue() != null) (league, division) = (player.CurrentLeague, player.CurrentDivision);
        else if (division > player.CurrentDivision)
        {
            if (player.CurrentDivision >= 0) Run(TellRank(league, division));
            player.CurrentDivision = division;
        }
        trophyLeague?.SetOrUpdateLeagueData(league, division, trophies,
            stats.GetTrophyLeagueDivisionStartPoint(), stats.GetTrophyLeagueDivisionEndPoint());
        if (change == 0 && IsCollecting) return;
        ShowTrophies(trophies - change);
        if (change == 0) return;
        player.LastMatchTrophyCount = 0;
        Stop(counter);
        counter = Run(Count(trophies - change, trophies));
    }

    /// <summary>In a word, once nothing else wants to be read.</summary>
    static IEnumerator TellRank(int league, int division)
    {
        yield return Wait.Until(() => UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() is Quorrels.UI.Screens.HomeScreen);
        var settings = GameSettingsManager.ConfigDetails;
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("RANK_UP",
            ScriptLocalization.Get(settings.GetTrophyLeagueName(league)), settings.GetTrophyLeagueDivisionValue(division)));
    }

    IEnumerator Count(int from, int to)
    {
        yield return null;
        // what else he has earned may already be on its way to lie over them
        yield return Wait.Until(() => !HomeGreetings.ComesFirst);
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
            trophyNegativeEffect?.Node.Active = true;
            trophyNegativeEffect?.Play();
            Tween.Row(text.Node.ScaleTo(0.9f, 0.9f, step / 2), text.Node.ScaleTo(1.3f, 1.3f, step / 2));
            ShowTrophies(shown);
            yield return Wait.Seconds(step);
        }
        trophyNegativeEffect?.Stop();
        // the last swelling ends in this very frame, after us
        Tween.StopAll(text.Node);
        text.Color = Color.White;
        text.Node.Scale = Vector2.One;
    }

    void ShowTrophies(int trophies) => m_playerTrophyTxt!.Text = trophies.ToString(CultureInfo.InvariantCulture);

    void OpenProfile()
    {
        if (!canAllowNavigation) return;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_playerProfileBtn!.Node.Parent!, AudioClipHandler.ClickDefault, () => Fader.Behind(ShowMyProfile));
    }

    static void OpenLeagueRoad() => UIManager.Instance.QueuePush(ScreenId.LegaueRewardScreen);
}
