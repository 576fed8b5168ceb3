/*
 * Fills the settings screen from the profile, the managers and the remote settings, and passes
 * changes straight back to them and to the controls of the current match, if it has any. OnSetup
 * connects the buttons and sliders. On a push, InitializeScreen reads the values afresh and gives
 * the switch tiles their handlers, and then Show slides the panel in. Hide slides it out and hands
 * the closing to the UIManager. While the screen is enabled, it also listens for a new country or
 * control configuration.
 */
using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.GameHub;
using VelMora;

namespace Client;

/// <summary>Settings screen. Changes apply at once and are saved.</summary>
public sealed class QZ_SettingScreen : PopUp
{
    /// <summary>
    /// ShowAccountSection and UpdateUI show or hide these two tabs by number, so the numbers must
    /// agree with the order of the tabs in the tab group.
    /// </summary>
    const int kAccountTab = 2, kSupportTab = 3;
    const float kSlideTime = 0.25f, kHeaderTime = 0.5f, kCardTime = 0.18f, kCardDelay = 0.03f, kCardScale = 0.94f, kSelectedTabOverhang = 28;
    const float kSampleInterval = 0.12f;

    [Field] Button mNewCloseBtn = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] Node m_screenRect = null!;
    [Field] Node m_headerRect = null!;
    /// <summary>Width of the panel's edge that stays on the screen when the panel has slid out.</summary>
    [Field] float slideOffsetX = 10;
    [Field] Label mBuildNumberTxt = null!;
    [Field] Label? mPlayerIdTxt;
    [Field] Label m_roomCodeTxt = null!;
    [Field] Node mCodeHolder = null!;
    [Field] Button mLeaveGameBtn = null!;

    [Field] Slider mMusicSlider = null!;
    [Field] Slider mSFXSlider = null!;
    [Field] Label mMusicLevel = null!;
    [Field] Label mSFXLevel = null!;
    [Field] PerformanceSettingOptions m_performanceSettingOptions = null!;
    [Field] QZExpandableDropDown mLanguageDropDown = null!;
    /// <summary>
    /// The three country elements are optional, so each is checked for null before it is used.
    /// </summary>
    [Field] Button? m_countryButton;
    [Field] Image? m_countryIcon;
    [Field] Label? m_countryName;
    [Field] MuteSwitch m_muteFriendReqBtn = null!;
    [Field] MuteSwitch m_muteGameInvitesBtn = null!;

    [Field] Slider mSensitivitySlider = null!;
    [Field] Label mSensitivityLevel = null!;
    [Field] SwitchTile AutoAimToggle = null!;
    [Field] SwitchTile ContiniousPressToggle = null!;
    [Field] SwitchTile AutoAimVisionToggle = null!;
    [Field] SwitchTile TextAssistToggle = null!;
    [Field] SwitchTile AimVisionToggle = null!;
    /// <summary>Keeps the joystick in place in shooter matches. Everywhere else, the next two buttons decide.</summary>
    [Field] SwitchTile ToggleFixedMoveJoystick = null!;
    [Field] Button mFixedJoystickBtn = null!;
    [Field] Button mFloatingJoystickBtn = null!;
    [Field] Button m_editControlsBtn = null!;

    [Field] Button mSupportBtn = null!;
    [Field] Button mFTUEBtn = null!;
    [Field] Button mRateusBtn = null!;
    [Field] Button m_socialBtn = null!;
    [Field] Button creditsButton = null!;
    [Field] Button m_deleteAccountBtn = null!;
    [Field] QZSocialAccountSettingItem mGamesAccount = null!;
    [Field] QZSocialAccountSettingItem mSocialNetwork = null!;
    [Field] Node mKeyInfo = null!;

    /// <summary>
    /// The dropdown reports a pick as an index into this list, so its order must stay as it was
    /// handed over.
    /// </summary>
    List<string> mLanguagesAvaiable = [];
    /// <summary>
    /// Kept so that Show and Hide can stop a movement still under way before they start another on
    /// the same element.
    /// </summary>
    Tween? mSliding, mOpeningHeader;
    /// <summary>
    /// Set by Hide to ignore further calls while the panel slides out, and cleared by
    /// InitializeScreen for the next push.
    /// </summary>
    bool mIsLeaving;
    /// <summary>
    /// Earliest app time at which dragging the effects slider may play another click.
    /// </summary>
    double mNextSample;

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Saved => Game.ProfileManager;
    static CountryFlagDetailManager Countries => CountryFlagDetailManager.GetInstance();
    /// <summary>
    /// Null when there is no current match family or it has no controls. The handlers then only
    /// save the setting.
    /// </summary>
    static IMatchControls? Controls => MatchFamilies.Current?.Controls;

    public override void OnSetup()
    {
        mBuildNumberTxt.Text = TarselBuildInfo.GetVersionDisplayString();
        if (mPlayerIdTxt != null) mPlayerIdTxt.Text = Label.Escape($"{QZ_UI_Screen_Strings.PLAYER_ID} : {VLSDKManager.PlayerIdForDisplay}");
        foreach (var tab in m_tabGroup.Node.GetAllBelow<TabButton>()) m_tabGroup.Subscribe(tab);
        m_tabGroup.Init(OnTabChanged);

        mNewCloseBtn.Tapped += OnCloseBtnClicked;
        mLeaveGameBtn.WhenPressed(MatchQuitting.QuittingConfirm);
        m_deleteAccountBtn.WhenPressed(AccountDeletion.Begin);
        mMusicSlider.Changed += OnMusicChanged;
        mSFXSlider.Changed += OnEffectsChanged;
        mSensitivitySlider.Changed += OnSensitivityChanged;
        m_performanceSettingOptions.OnFpsChanged += OnFpsChanged;
        if (m_countryButton != null) m_countryButton.WhenPressed(() => QZPopUpManager.Instance?.ShowFlagSelectionView());
        mFixedJoystickBtn.WhenPressed(() => SetJoystickStyle(isFixed: true));
        mFloatingJoystickBtn.WhenPressed(() => SetJoystickStyle(isFixed: false));
        m_editControlsBtn.WhenPressed(() => UIManager.Instance.QueuePush(ScreenId.CustomizeControlsScreen));
        mSupportBtn.WhenPressed(AskForSupport);
        mRateusBtn.WhenPressed(RateUs);
        m_socialBtn.WhenPressed(OpenSocial);
        mFTUEBtn.WhenPressed(ReplayTutorial);
        creditsButton.WhenPressed(() =>
        {
            Hide();
            UIManager.Instance.QueuePush(ScreenId.CreditScreen);
        });
    }

    /// <summary>
    /// InitializeScreen has to run before Show: it puts the values in place before the panel moves
    /// and clears mIsLeaving, without which Hide would return at once.
    /// </summary>
    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen();
        Show();
    }

    /// <summary>Closes the screens for controls and countries, too. A match may end while they are open.</summary>
    public override void OnPop()
    {
        UIManager.Instance.CloseScreen(ScreenId.CustomizeControlsScreen, playAnimation: false);
        UIManager.Instance.CloseScreen(ScreenId.FlagSelectorPopupId, playAnimation: false);
        PopFinished();
    }

    /// <summary>
    /// The subscriptions mirror those removed in OnDisabled. A handler added to only one of the two
    /// would pile up or stay attached to a disabled screen.
    /// </summary>
    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnCountryChangedByPlayer += OnCountryChanged;
        if (GameControlsConfigManager.Instance is { } controls) controls.OnConfigChanged += UpdateToggleUI;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnCountryChangedByPlayer -= OnCountryChanged;
        if (GameControlsConfigManager.Instance is { } controls) controls.OnConfigChanged -= UpdateToggleUI;
    }

    public void InitializeScreen()
    {
        mIsLeaving = false;
        SetLanguageDropDown();
        SetCountryDetails();
        UpdateStreamerPrivacyUI();
        SetControlToggles();
        mMusicSlider.SetSilently(QZ_SoundManager.BgMusicVolumeLevel);
        mSFXSlider.SetSilently(QZ_SoundManager.SFXVolumeLevel);
        mSensitivitySlider.SetSilently(Saved.aimSensitivtyLevel);
        // The labels take their numbers from the sliders, so this comes after all three have been
        // set.
        ShowLevels();
        UpdateButtonStatus();
        UpdateUI(Game.gameState);
        // The remote setting for the daily login also decides about this button.
        m_socialBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowDailyLogin;
        // Players can't delete their account here: the button always stays hidden.
        m_deleteAccountBtn.Node.Active = false;
        // OnConfigChanged reports only later changes, so the configuration already in force is
        // applied here.
        if (GameControlsConfigManager.Instance is { } controls) UpdateToggleUI(controls.GetCurrentControlConfig());
    }

    /// <summary>
    /// Gives each tile its saved value and a handler that saves the new value first and then passes
    /// it to the current match. Running it again on the next push replaces the handlers, because
    /// SwitchTile keeps just one.
    /// </summary>
    void SetControlToggles()
    {
        AutoAimToggle.Init(Saved.isAutoAim, on =>
        {
            Saved.isAutoAim = on;
            Controls?.ToggleAutoAim(on);
            // The range of the auto aim is hidden while the auto aim is off.
            Controls?.ToggleAutoAimVision(Saved.isAutoAimVisionEnabled);
            MarkControlsAsChanged();
        });
        ContiniousPressToggle.Init(Saved.isSpamShooting, on =>
        {
            Saved.isSpamShooting = on;
            Controls?.SetJoystickSkin(isContinousShoot: on);
            MarkControlsAsChanged();
        });
        AutoAimVisionToggle.Init(Saved.isAutoAimVisionEnabled, on =>
        {
            Saved.isAutoAimVisionEnabled = on;
            Controls?.ToggleAutoAimVision(on);
            MarkControlsAsChanged();
        });
        TextAssistToggle.Init(Saved.isWeaponTextAssistEnabled, on =>
        {
            Saved.isWeaponTextAssistEnabled = on;
            Controls?.ToggleWeaponTextAssist(on);
            MarkControlsAsChanged();
        });
        // Maps and guns have no defaults for the last two settings, so these needn't call MarkControlsAsChanged.
        AimVisionToggle.Init(Saved.isAimVisionEnabled, on =>
        {
            Saved.isAimVisionEnabled = on;
            Controls?.ToggleAimVision(on);
        });
        ToggleFixedMoveJoystick.Init(Saved.isMoveJoystickFixed, on =>
        {
            Saved.isMoveJoystickFixed = on;
            Controls?.ToggleMoveJoystickFixed(on);
        });
    }

    public void UpdateStreamerPrivacyUI()
    {
        var streamer = StreamerModeManager.Instance;
        // Both switches get a function to read the value and one to write it, so the setting
        // itself stays in the StreamerModeManager.
        m_muteFriendReqBtn.Init(() => streamer.MuteFriendRequests, on => streamer.MuteFriendRequests = on);
        m_muteGameInvitesBtn.Init(() => streamer.MuteGameInvites, on => streamer.MuteGameInvites = on);
    }

    /// <summary>Offers auto aim only if the control settings of the map include it.</summary>
    public void UpdateToggleUI(IGameControlsConfig config) => AutoAimToggle.Node.Active = config.AutoAim;

    /// <summary>Shows only the tabs and buttons that suit where the player is: on the home screen, in a lobby or in a match.</summary>
    public void UpdateUI(SubState state)
    {
        // The comparisons rely on the order of SubState: Lobby counts as being in a room but not
        // in a match, and all states after it count as both.
        bool inMatch = state > SubState.Lobby;
        bool inRoom = state >= SubState.Lobby;
        // Trying out a hero needs no room either, so the scene is checked, too.
        bool atHome = !inRoom && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;
        ShowAccountSection(atHome && GameSettingsManager.ConfigDetails.ShowSocialLogin);
        m_tabGroup.ShowTab(kSupportTab, !inMatch);
        mFTUEBtn.Node.Active = state == SubState.None && !Game.IsPWTutorial;
        // Beginners can't leave their first match while it teaches them. Offline scenes, such as the arena for trying heroes, don't count as that match.
        bool isFirstOnlineMatch = Game.IsFirstMatch() && !Game.IsPWTutorial;
        // Without a player of one's own the pattern doesn't match, so the result is false rather
        // than an exception.
        bool isWatching = Game.GameData.GetMyPlayer() is { IsSpectator: true };
        // Scripts that play the game switch the tutorials off.
        bool isPlayedByScript = CrateTutorial.IsSkipped;
        // A player in the first online match has to stay, for example, but a spectator in the same
        // match gets the leave button, since isWatching makes this false.
        bool mustStay = isFirstOnlineMatch && !isWatching && !isPlayedByScript;
        mLeaveGameBtn.Node.Active = inMatch && !mustStay;
        SetRoomCodeText(inRoom);
    }

    /// <summary>Shows or hides the tab for accounts, which can be changed only at home.</summary>
    void ShowAccountSection(bool value)
    {
        m_tabGroup.ShowTab(kAccountTab, value);
        bool allowLogout = GameSettingsManager.ConfigDetails.AllowSocialLogout;
        mGamesAccount.Show(allowLogout);
        SetFBAccountBtn(allowLogout);
    }

    /// <summary>
    /// A missing GameHubManager counts as being unable to sign in. Exactly one of the two elements
    /// is shown: the key text or the social network's item.
    /// </summary>
    void SetFBAccountBtn(bool allowLogout)
    {
        // If players can't sign in with the social network, a text about account keys takes its place.
        mKeyInfo.Active = GameHubManager.Instance is not { allowFBLogin: true };
        if (mKeyInfo.Active) mSocialNetwork.Hide();
        else mSocialNetwork.Show(allowLogout);
    }

    /// <summary>
    /// Takes the code from the classic room if there is one, otherwise from the general settings of
    /// the game state. Outside a room, or without a code, the text is empty and its holder is
    /// hidden. A hidden code keeps its length: "AB12" is shown as "****".
    /// </summary>
    public void SetRoomCodeText(bool inRoom)
    {
        var classicRoom = Game.GameData.Game;
        string? roomCode = null;
        if (inRoom) roomCode = classicRoom is null ? Game.GameData.State.GeneralSettings()?.code : classicRoom.Code;
        string code = roomCode ?? "";
        mCodeHolder.Active = code.Length > 0;
        bool isHidden = classicRoom?.GameSettings?.HideRoomCode ?? false;
        string shownCode = isHidden ? new string('*', code.Length) : code;
        m_roomCodeTxt.Text = Label.Escape($"{QZ_UI_Screen_Strings.CODE}: {shownCode}");
    }

    public void SetLanguageDropDown()
    {
        // Only languages that have texts are offered.
        mLanguagesAvaiable = [.. GameSettingsManager.ConfigDetails.GetAllLanguages().Where(Texts.Languages.Contains)];
        // Keeps the list from being empty, as the next step reads its first entry and the dropdown
        // needs an option to select.
        if (mLanguagesAvaiable.Count == 0) mLanguagesAvaiable.Add(Texts.Language);
        // Moves to the first language on offer if the current one isn't offered: with "en" and
        // "fr" on offer and "de" in use, the language becomes "en". IndexOf below therefore finds
        // an entry and can't return -1.
        if (!mLanguagesAvaiable.Contains(Texts.Language)) Texts.Language = mLanguagesAvaiable[0];
        mLanguageDropDown.InitializeDropDown(mLanguagesAvaiable, mLanguagesAvaiable.IndexOf(Texts.Language),
            shouldCloseOnOptionChoose: true, onDropdownOpened: null, OnLanguagePicked);
    }

    public void SetCountryDetails() => Countries.GetFlagIconForCurrentSelectedCountry(flag =>
    {
        // The icon may arrive after the screen is gone, and its elements must not be touched then.
        if (!this.IsAlive()) return;
        if (m_countryIcon != null) m_countryIcon.Sprite = flag ?? Content.Get<Sprite>("flag_none");
        if (m_countryName != null) m_countryName.Text = Countries.GetCurrentSelectedCountry()?.CountryName ?? ScriptLocalization.Get("SEARCH_COUNTRY");
    });

    /// <summary>
    /// The chosen joystick gets the "secondary" style, the same one that marks the chosen tab.
    /// </summary>
    public void UpdateButtonStatus()
    {
        mFixedJoystickBtn.Style = Saved.isFixedJoystick ? "secondary" : "menu";
        mFloatingJoystickBtn.Style = Saved.isFixedJoystick ? "menu" : "secondary";
    }

    /// <summary>Slides the panel in from the side, then opens its header.</summary>
    public void Show()
    {
        // Stops what an earlier Show or Hide left running, or two tweens would move the same
        // panel.
        mSliding?.Stop();
        mOpeningHeader?.Stop();
        m_screenRect.Rect!.Position = new(GetSlideOutPosX(), 0);
        mSliding = m_screenRect.Rect!.SlideTo(x: 0, y: null, kSlideTime).With(Ease.Linear).InAppTime();
        // The header starts with no width and waits until the panel has arrived. It opens from
        // 0.25 to 0.75 seconds after the call.
        m_headerRect.Scale = new(0, 1);
        mOpeningHeader = m_headerRect.ScaleTo(1, 1, kHeaderTime).With(Ease.OutBack).After(kSlideTime).InAppTime();
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ScreenTransition);
    }

    /// <summary>
    /// Only the first call starts the slide. The UIManager gets the tween along with the screen, so
    /// that closing follows the movement instead of cutting it off.
    /// </summary>
    public void Hide()
    {
        if (mIsLeaving) return;
        mIsLeaving = true;
        mSliding?.Stop();
        mSliding = m_screenRect.Rect!.SlideTo(GetSlideOutPosX(), y: null, kSlideTime).With(Ease.Linear).InAppTime();
        UIManager.Instance.CloseAfter(this, mSliding);
    }

    /// <summary>
    /// Uses the wider of panel and screen, so that a narrow panel also travels the whole width.
    /// With a panel of 800, a screen of 1920 and an offset of 10, the result is 1910.
    /// </summary>
    public float GetSlideOutPosX() => Math.Max(m_screenRect.Rect!.Size.X, Screen.Size.X) - slideOffsetX;

    public void OnCloseBtnClicked()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        Hide();
    }

    static void OpenSocial()
    {
        UIManager.Instance.QueuePush(ScreenId.SocialScreenId);
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Home_Screen", "Social", "Home_Screen_UI");
    }

    static void ReplayTutorial()
    {
        // Closes without animation, because the tutorial scene is requested immediately
        // afterwards.
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen, playAnimation: false);
        Game.QuorrelTutorialScene(isTryHero: false, isRumble: false);
    }

    static void AskForSupport()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId);
    }

    void RateUs()
    {
        // The review flow is started only once the internet check has passed. Its callback ignores
        // the first value and shows the reason as a notice.
        if (QZ_UtilityClass.CheckForInternetOrShowAlert())
            Run(TarselRateUsUtils.RequestReviewFlow((_, reason) => QZPopUpManager.Instance?.ShowNotice(reason)));
    }

    /// <summary>Makes the player's choices for the controls take precedence over the defaults.</summary>
    static void MarkControlsAsChanged() => Saved.isUserModifiedControls = true;

    /// <summary>
    /// Restyles all tabs, not just the chosen one, so that the tab chosen before loses its look.
    /// Without a page it stops there, with no sound and no animation.
    /// </summary>
    void OnTabChanged(int chosen, Node? page)
    {
        foreach (var tab in m_tabGroup.GetTabButtonList())
        {
            // Each tab needs a child named "Face" with a Panel. Without it, this line or the next
            // use of the face throws.
            var face = tab.Node.Find("Face")!.Get<Panel>()!;
            bool isChosen = tab.Node.Index == chosen;
            float overhang = isChosen ? kSelectedTabOverhang : 0;
            face.Style = isChosen ? "secondary" : "menu";
            face.Rect.OffsetMax = new(overhang, 0);
        }
        if (page == null) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        foreach (var (index, card) in page.Children.Index())
        {
            // Cards start at 94% of their size and grow one after another. The fifth card has
            // index 4, so it waits 0.12 seconds and is done after 0.3.
            card.Scale = new(kCardScale);
            card.ScaleTo(1, 1, kCardTime).With(Ease.OutBack).After(kCardDelay * index).InAppTime();
        }
    }

    void OnMusicChanged(float volume)
    {
        QZ_SoundManager.Instance.SetBgMusicVolumeLevel(volume);
        Controls?.SetVolume(volume);
        ShowLevels();
    }

    /// <summary>
    /// The new volume is set before the click is played, so the click is heard at that volume. The
    /// label is updated before the early return, so it follows the slider even when no click is
    /// due.
    /// </summary>
    void OnEffectsChanged(float volume)
    {
        QZ_SoundManager.Instance.SetSFXVolumeLevel(volume);
        Controls?.SetSfxVolume(volume);
        ShowLevels();
        // Plays a click from time to time, so that the player hears the volume.
        if (Clock.AppNow < mNextSample) return;
        // A click at 10.00 seconds blocks further ones until 10.12, however many changes a drag
        // reports in between.
        mNextSample = Clock.AppNow + kSampleInterval;
        QZ_SoundManager.Instance.PlayButtonClickClip();
    }

    void OnSensitivityChanged(float value)
    {
        Saved.aimSensitivtyLevel = value;
        Controls?.SetWeaponAimSensitivity(Saved.aimSensitivtyLevel);
        ShowLevels();
    }

    /// <summary>
    /// Volumes are shown as whole percentages, so 0.35 becomes "35". The sensitivity has one
    /// decimal and a dot in every language, such as "1.5".
    /// </summary>
    void ShowLevels()
    {
        mMusicLevel.Text = $"{mMusicSlider.Value * 100:0}";
        mSFXLevel.Text = $"{mSFXSlider.Value * 100:0}";
        mSensitivityLevel.Text = mSensitivitySlider.Value.ToString("0.0", CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Any option other than Fps60 means 30 frames. The comparison must come before Clock.Rate is
    /// overwritten, as the click is played only if the rate really changes.
    /// </summary>
    static void OnFpsChanged(PerformanceSettingOptions.FpsOptions value)
    {
        int rate = value == PerformanceSettingOptions.FpsOptions.Fps60 ? 60 : 30;
        if (rate != Clock.Rate) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        Saved.StoredGameFps = rate;
        Clock.Rate = rate;
    }

    void OnLanguagePicked(int index)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Texts.Language = mLanguagesAvaiable[index];
    }

    /// <summary>
    /// The argument isn't needed, because SetCountryDetails asks the country manager for the
    /// current selection.
    /// </summary>
    void OnCountryChanged(string country) => SetCountryDetails();

    /// <summary>
    /// Saves first, since neither ShowChosenStick nor UpdateButtonStatus is told the choice, and
    /// UpdateButtonStatus reads it from the profile. A scene without WalkSticks is skipped.
    /// </summary>
    void SetJoystickStyle(bool isFixed)
    {
        Saved.isFixedJoystick = isFixed;
        Scenes.Find<WalkSticks>()?.ShowChosenStick();
        UpdateButtonStatus();
    }
}
