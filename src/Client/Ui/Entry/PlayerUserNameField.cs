using System.Collections;
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The player's name badge: shows the name, lets the player change it, and counts the trophies of the last match.</summary>
public sealed class PlayerUserNameField : Component
{
    public const string kEntryLocation = "Login Screen";

    /// <summary>
    /// Number of characters that the input field of a name accepts, as a multiple of the maximum length. Names that are too long can be typed, so that an
    /// error can explain the limit.
    /// </summary>
    public const int kInputLimitFactor = 10;

    const string kOptionsLocation = "Match Type Selection Screen", kImmunityItem = KnownItems.TrophyGuard;
    const int kShownCharacters = 10;
    const float kErrorTime = 1, kErrorFade = 0.5f, kJumpHeight = 10, kJumpOffset = 15, kJumpTime = 0.6f;
    /// <summary>Seconds within which the counter subtracts all lost trophies, one at a time.</summary>
    const float kLossTime = 1;
    /// <summary>Scales between which the counter pulses at each lost trophy.</summary>
    const float kMinPulseScale = 0.9f, kMaxPulseScale = 1.3f;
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
    float mUnfocusedAlpha;
    Vector2 mInitialPosition;
    Routine? counter;

    protected override void OnCreated()
    {
        maxUserNameLength = GameSettingsManager.ConfigDetails.MaxNameLength;
        mUserNameIp.Limit = kInputLimitFactor * maxUserNameLength;
        mUnfocusedAlpha = mUserNameIp.Alpha;
    }

    protected override void OnFirstFrame()
    {
        mInitialPosition = mUserNameIp.Node.Position;
        OnLocalize();
        mErrorBubble.Node.Active = false;
    }

    protected override void OnEnabled()
    {
        isEditing = false;
        mIsRefused = false;
        mUserNameIp.IsWrong = false;
        Texts.Changed += OnLocalize;
        GameActionManager.SDKActions.OnPlayerGameFetched += OnPlayerGameFetched;
        mUserNameIp.Ended += SaveName;
        mUserNameIp.Cancelled += RestoreName;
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
        mUserNameIp.Cancelled -= RestoreName;
        if (m_playerProfileBtn != null) m_playerProfileBtn.Tapped -= OpenProfile;
        if (m_playerTrophyBtn != null) m_playerTrophyBtn.Tapped -= OpenLeagueRoad;
        QZ_GameEventHandler.Instance().OnPlayerUserNameUpdated -= OnNameUpdated;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated -= SetOrUpdatePlayerTrophies;
        QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= SetPlayerAvatarIcon;
    }

    // Shows the full name while the player edits it, or a refused one until it is corrected. Otherwise the shortened name is shown.
    protected override void OnFrame()
    {
        if (mUserNameIp.IsFocused && !isEditing) LogEditing();
        isEditing = mUserNameIp.IsFocused;
        if (isEditing && mIsRefused) ClearError();
        bool isOpen = isEditing || mIsRefused;
        mUserNameIp.Label.Node.Active = isOpen;
        mUserNameIp.Alpha = isOpen ? 1 : mUnfocusedAlpha;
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

    /// <summary>Shows the portrait of the current hero.</summary>
    public void SetPlayerAvatarIcon()
    {
        var hero = GameManager.GetInstance().CurrentHero;
        if (hero?.HeroAvatar is not { } avatar) return;
        if (mPlayerIcon != null) IconManager.Instance.SetHeroIcon(mPlayerIcon, avatar.Image, isProfile: true);
        else if (mPlayerAvatar != null) GameManager.GetInstance().SetInitialPlayerAvatar(mPlayerAvatar, "idle", loop: false);
    }

    /// <summary>Whether the name in the input field may be used. Shows an error if it may not.</summary>
    public bool IsValidNameInput()
    {
        if (Check(mUserNameIp.Text, maxUserNameLength) is not { } error) return true;
        ShowError(error, fades: true);
        return false;
    }

    /// <summary>Checks a name. Returns null if it may be used.</summary>
    public static QZUserNameErrorType? Check(string name, int maxLength)
    {
        if (name.Length == 0) return QZUserNameErrorType.eNameEmpty;
        if (name.Length > maxLength) return QZUserNameErrorType.eLengthExecced;
        return MatchRules.Of<AccountRules>().Names.Allows(name) ? null : QZUserNameErrorType.eInvalidCharacters;
    }

    public static void ShowMyProfile() =>
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(isMyPlayer: true, VLSDKManager.CurrentPlayerGame));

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
        string location = "";
        if (screen == ScreenId.MainEntryScreenId) location = kEntryLocation;
        else if (screen == ScreenId.GameOptionScreenId) location = kOptionsLocation;
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("enter_username", location);
    }

    void ShowError(QZUserNameErrorType error, bool fades)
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
        if (fades) mErrorBubble.FadeTo(0, kErrorFade).After(kErrorTime).OnEnd(() => mErrorBubble.Node.Active = false);
        mUserNameIp.IsWrong = true;
        var field = mUserNameIp.Node;
        Tween.StopAll(field);
        field.Position = mInitialPosition;
        // The jumps end a little higher, and the field drops back.
        field.JumpTo(mInitialPosition + new Vector2(0, kJumpOffset), kJumpHeight, kJumps, kJumpTime).OnEnd(() =>
        {
            field.Position = mInitialPosition;
            // A name that was refused on saving stays marked until the player corrects it.
            mUserNameIp.IsWrong = mIsRefused;
        });
    }

    void UpdateNameText(string name)
    {
        string shown = name.Length > mMaxDisplayedCharacters ? Util.Cut(name, mMaxDisplayedCharacters) + ".." : name;
        mUserNameTxt.Text = Label.Escape(shown);
    }

    void SaveName(string name)
    {
        if (Check(name, maxUserNameLength) is { } error)
        {
            // The refused name and the message stay, so that the player can correct the name.
            ShowError(error, fades: false);
            mIsRefused = true;
            QZ_AndroidBackKeyManager.AddState(new(mButton: null, mErrorBubble.Node, mGoBack: RestoreName));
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

    void ClearError()
    {
        mIsRefused = false;
        mUserNameIp.IsWrong = false;
        mErrorBubble.Node.Active = false;
    }

    /// <summary>Called on Escape: restores the previous name.</summary>
    void RestoreName()
    {
        QZ_AndroidBackKeyManager.MarkPressHandled();
        ClearError();
        SetUserNameText();
    }

    public void SetOrUpdatePlayerTrophies()
    {
        if (m_playerTrophyTxt != null) ShowLeagueAndTrophies(ProfileStats.Mine);
        var immunity = GameManager.GetInstance().GetAppliedRewardMode(kImmunityItem);
        // The player's data may still contain an immunity that has ended.
        bool isGuarded = immunity != null && immunity.ExpiryTime > VLSDKManager.ServerTimestamp;
        m_trophyImmunityObj?.Active = isGuarded;
        m_trophyImmunity?.Ended = HideImmunity;
        if (isGuarded) m_trophyImmunity?.SetEventCountDownTimer(immunity!.ExpiryTime, EventCountDownTimer.kNoCaption);
        ShowFrame();
    }

    void HideImmunity() => m_trophyImmunityObj?.Active = false;

    /// <summary>Shows the best profile frame that the player owns.</summary>
    void ShowFrame()
    {
        if (mPlayerFrame == null) return;
        mPlayerFrame.Sprite = IconManager.Instance.GetProfileFrame();
        mPlayerFrame.Node.Active = mPlayerFrame.Sprite != null;
    }

    /// <summary>True while the trophies of the last match are being added or subtracted.</summary>
    public bool IsCollecting => trophyCollection is { IsFlying: true } || counter is { IsRunning: true };

    /// <summary>Shows the league and the trophies. If the last match has changed the trophies, counts from the old number to the new one.</summary>
    void ShowLeagueAndTrophies(ProfileStats stats)
    {
        var player = GameManager.GetInstance().ProfileManager;
        int trophies = stats.GetTrophies(), change = player.LastMatchTrophyCount;
        ShowLeague(stats, player);
        if (change == 0)
        {
            if (!IsCollecting) ShowTrophies(trophies);
            return;
        }
        int trophiesBefore = trophies - change;
        ShowTrophies(trophiesBefore);
        player.LastMatchTrophyCount = 0;
        Stop(counter);
        counter = Run(Count(trophiesBefore, trophies));
    }

    /// <summary>Shows the league and the division. Also reports a new division, unless a screen is about to celebrate it.</summary>
    void ShowLeague(ProfileStats stats, ProfileManager player)
    {
        bool isCelebrationDue = TrophyLevelUpScript.WhenDue() != null;
        // Promotions within the lowest league are never celebrated on a screen. They only get a message.
        if (!isCelebrationDue) ReportNewDivision(stats, player);
        // The old league stays visible until a screen has celebrated the promotion.
        int shownLeague = isCelebrationDue ? player.CurrentLeague : stats.GetTrophyLeague();
        int shownDivision = isCelebrationDue ? player.CurrentDivision : stats.GetTrophyLeagueDivision();
        trophyLeague?.SetOrUpdateLeagueData(shownLeague, shownDivision, stats.GetTrophies(),
            stats.GetTrophyLeagueDivisionStartPoint(), stats.GetTrophyLeagueDivisionEndPoint());
    }

    /// <summary>Stores the division if it is the highest so far, and reports it in a message.</summary>
    void ReportNewDivision(ProfileStats stats, ProfileManager player)
    {
        int division = stats.GetTrophyLeagueDivision();
        if (division <= player.CurrentDivision) return;
        // The stored division is -1 until the home screen has opened for the first time.
        if (player.CurrentDivision >= 0) Run(ReportDivision(stats.GetTrophyLeague(), division));
        player.CurrentDivision = division;
    }

    /// <summary>Shows a message about the new division as soon as the home screen is in front and nothing is opening.</summary>
    static IEnumerator ReportDivision(int league, int division)
    {
        yield return Wait.Until(() => UIManager.Instance is { IsBusy: false } screens && screens.GetTopScreen() is Quorrels.UI.Screens.HomeScreen);
        var settings = GameSettingsManager.ConfigDetails;
        string leagueName = ScriptLocalization.Get(settings.GetTrophyLeagueName(league));
        string message = ScriptLocalization.Format("RANK_UP", leagueName, settings.GetTrophyLeagueDivisionValue(division));
        ToastMessageHandler.Instance?.ShowToastmessage(message);
    }

    IEnumerator Count(int from, int to)
    {
        // The old number is visible first.
        yield return null;
        // Popups with other rewards may be about to cover the counter.
        yield return Wait.Until(() => !HomeGreetings.HasPriority);
        if (from < to)
        {
            CollectTrophies(from, to);
            yield break;
        }
        var text = m_playerTrophyTxt!;
        float step = kLossTime / (from - to);
        text.Color = new Color(1, 0, 0);
        for (int shown = from - 1; shown >= to; shown--)
        {
            trophyNegativeEffect?.Node.Active = true;
            trophyNegativeEffect?.Play();
            var shrinking = text.Node.ScaleTo(kMinPulseScale, kMinPulseScale, step / 2);
            var growing = text.Node.ScaleTo(kMaxPulseScale, kMaxPulseScale, step / 2);
            Tween.Row(shrinking, growing);
            ShowTrophies(shown);
            yield return Wait.Seconds(step);
        }
        trophyNegativeEffect?.Stop();
        // The last animation ends in this frame, after this code, and would change the scale again.
        Tween.StopAll(text.Node);
        text.Color = Color.White;
        text.Node.Scale = Vector2.One;
    }

    /// <summary>Lets the won trophies fly to the counter, which counts each one that arrives.</summary>
    void CollectTrophies(int from, int to)
    {
        if (trophyCollection == null)
        {
            ShowTrophies(to);
            return;
        }
        int counted = from;
        trophyCollection.CollectItem(to - from, () =>
        {
            counted++;
            ShowTrophies(counted);
        });
    }

    void ShowTrophies(int trophies) => m_playerTrophyTxt!.Text = trophies.ToString(CultureInfo.InvariantCulture);

    void OpenProfile()
    {
        if (!canAllowNavigation) return;
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_playerProfileBtn!.Node.Parent!, AudioClipHandler.ClickDefault, () => Fader.ChangeBehind(ShowMyProfile));
    }

    static void OpenLeagueRoad() => UIManager.Instance.QueuePush(ScreenId.LegaueRewardScreen);
}
