using System.Globalization;
using QZ_MiniTasks;
using Tarsel.Analytics;
using Tarsel.GameHub;
using VelMora;

namespace Client;

/// <summary>The settings of the app. Each change holds at once and is kept.</summary>
public sealed class QZ_SettingScreen : PopUp
{
    const int kAccountTab = 2, kSupportTab = 3;
    const float kRollTime = 0.25f, kRibbonTime = 0.5f, kCardTime = 0.18f, kCardDelay = 0.03f, kCardScale = 0.94f, kTabOver = 28;
    const float kBetweenSamples = 0.12f;

    [Field] Button mNewCloseBtn = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] Node m_screenRect = null!;
    [Field] Node m_headerRect = null!;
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

    List<string> mLanguagesAvaiable = [];
    Tween? mRolling, mRibbon;
    bool mIsLeaving;
    double mNextSample;

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Kept => Game.ProfileManager;
    static CountryFlagDetailManager Countries => CountryFlagDetailManager.GetInstance();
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
        mFixedJoystickBtn.WhenPressed(() => SetJoystickStyle(true));
        mFloatingJoystickBtn.WhenPressed(() => SetJoystickStyle(false));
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

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen();
        Show();
    }

    /// <summary>The pages on which he moves his sticks or looks for his country go along: a match may end meanwhile.</summary>
    public override void OnPop()
    {
        UIManager.Instance.CloseScreen(ScreenId.CustomizeControlsScreen, false);
        UIManager.Instance.CloseScreen(ScreenId.FlagSelectorPopupId, false);
        PopFinished();
    }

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
        mSensitivitySlider.SetSilently(Kept.aimSensitivtyLevel);
        ShowLevels();
        UpdateButtonStatus();
        UpdateUI(Game.gameState);
        m_socialBtn.Node.Active = GameSettingsManager.ConfigDetails.ShowDailyLogin;
        m_deleteAccountBtn.Node.Active = false;
        if (GameControlsConfigManager.Instance is { } controls) UpdateToggleUI(controls.GetCurrentControlConfig());
    }

    void SetControlToggles()
    {
        AutoAimToggle.Init(Kept.isAutoAim, on =>
        {
            Kept.isAutoAim = on;
            Controls?.ToggleAutoAim(on);
            Controls?.ToggleAutoAimVision(Kept.isAutoAimVisionEnabled);
            KeepChoices();
        });
        ContiniousPressToggle.Init(Kept.isSpamShooting, on =>
        {
            Kept.isSpamShooting = on;
            Controls?.SetJoystickSkin(on);
            KeepChoices();
        });
        AutoAimVisionToggle.Init(Kept.isAutoAimVisionEnabled, on =>
        {
            Kept.isAutoAimVisionEnabled = on;
            Controls?.ToggleAutoAimVision(on);
            KeepChoices();
        });
        TextAssistToggle.Init(Kept.isWeaponTextAssistEnabled, on =>
        {
            Kept.isWeaponTextAssistEnabled = on;
            Controls?.ToggleWeaponTextAssist(on);
            KeepChoices();
        });
        AimVisionToggle.Init(Kept.isAimVisionEnabled, on =>
        {
            Kept.isAimVisionEnabled = on;
            Controls?.ToggleAimVision(on);
        });
        ToggleFixedMoveJoystick.Init(Kept.isMoveJoystickFixed, on =>
        {
            Kept.isMoveJoystickFixed = on;
            Controls?.ToggleMoveJoystickFixed(on);
        });
    }

    public void UpdateStreamerPrivacyUI()
    {
        var streamer = StreamerModeManager.Instance;
        m_muteFriendReqBtn.Init(() => streamer.MuteFriendRequests, on => streamer.MuteFriendRequests = on);
        m_muteGameInvitesBtn.Init(() => streamer.MuteGameInvites, on => streamer.MuteGameInvites = on);
    }

    /// <summary>Where the controls have no auto aim, it is not offered.</summary>
    public void UpdateToggleUI(IGameControlsConfig config) => AutoAimToggle.Node.Active = config.AutoAim;

    /// <summary>Shows what makes sense at home, in a lobby or in a match.</summary>
    public void UpdateUI(SubState state)
    {
        bool inMatch = state > SubState.Lobby, inRoom = inMatch || state == SubState.Lobby;
        // where a hero is on trial there is no room either
        bool atHome = !inRoom && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;
        ShowAccountSection(atHome && GameSettingsManager.ConfigDetails.ShowSocialLogin);
        m_tabGroup.ShowTab(kSupportTab, !inMatch);
        mFTUEBtn.Node.Active = state == SubState.None && !Game.IsPWTutorial;
        // a beginner who is being taught plays his first match to its end
        bool isTaught = Game.IsFirstMatch() && !Game.IsPWTutorial && !CrateTutorial.IsSkipped && Game.GameData.GetMyPlayer() is not { IsSpectator: true };
        mLeaveGameBtn.Node.Active = inMatch && !isTaught;
        SetRoomCodeText(inRoom);
    }

    /// <summary>Accounts are changed at home only.</summary>
    void ShowAccountSection(bool value)
    {
        m_tabGroup.ShowTab(kAccountTab, value);
        bool allowLogout = GameSettingsManager.ConfigDetails.AllowSocialLogout;
        mGamesAccount.Show(allowLogout);
        SetFBAccountBtn(allowLogout);
    }

    void SetFBAccountBtn(bool allowLogout)
    {
        mKeyInfo.Active = GameHubManager.Instance is not { allowFBLogin: true };
        if (mKeyInfo.Active) mSocialNetwork.Hide();
        else mSocialNetwork.Show(allowLogout);
    }

    public void SetRoomCodeText(bool inRoom)
    {
        var (code, hidden) = !inRoom ? ("", false)
            : Game.GameData.Game is { } game ? (game.Code ?? "", game.GameSettings?.HideRoomCode ?? false)
            : (Game.GameData.State.GeneralSettings()?.code ?? "", false);
        mCodeHolder.Active = code.Length > 0;
        m_roomCodeTxt.Text = Label.Escape($"{QZ_UI_Screen_Strings.CODE}: {(hidden ? new string('*', code.Length) : code)}");
    }

    public void SetLanguageDropDown()
    {
        // only what there are texts for: any other choice would change nothing
        mLanguagesAvaiable = [.. GameSettingsManager.ConfigDetails.GetAllLanguages().Where(Texts.Languages.Contains)];
        if (mLanguagesAvaiable.Count == 0) mLanguagesAvaiable.Add(Texts.Language);
        if (!mLanguagesAvaiable.Contains(Texts.Language)) Texts.Language = mLanguagesAvaiable[0];
        mLanguageDropDown.InitializeDropDown(mLanguagesAvaiable, mLanguagesAvaiable.IndexOf(Texts.Language), true, null, OnLanguagePicked);
    }

    public void SetCountryDetails() => Countries.GetFlagIconForCurrentSelectedCountry(flag =>
    {
        if (!this.IsAlive()) return;
        if (m_countryIcon != null) m_countryIcon.Sprite = flag ?? Content.Get<Sprite>("flag_none");
        if (m_countryName != null) m_countryName.Text = Countries.GetCurrentSelectedCountry()?.CountryName ?? ScriptLocalization.Get("SEARCH_COUNTRY");
    });

    public void UpdateButtonStatus()
    {
        mFixedJoystickBtn.Style = Kept.isFixedJoystick ? "secondary" : "menu";
        mFloatingJoystickBtn.Style = Kept.isFixedJoystick ? "menu" : "secondary";
    }

    /// <summary>The board rolls in along its rail, then comes the ribbon.</summary>
    public void Show()
    {
        mRolling?.Stop();
        mRibbon?.Stop();
        m_screenRect.Rect!.Position = new(GetSlideOutPosX(), 0);
        mRolling = m_screenRect.Rect!.SlideTo(0, null, kRollTime).With(Ease.Linear).InAppTime();
        m_headerRect.Scale = new(0, 1);
        mRibbon = m_headerRect.ScaleTo(1, 1, kRibbonTime).With(Ease.OutBack).After(kRollTime).InAppTime();
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ScreenTransition);
    }

    public void Hide()
    {
        if (mIsLeaving) return;
        mIsLeaving = true;
        mRolling?.Stop();
        mRolling = m_screenRect.Rect!.SlideTo(GetSlideOutPosX(), null, kRollTime).With(Ease.Linear).InAppTime();
        UIManager.Instance.CloseAfter(this, mRolling);
    }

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
        UIManager.Instance.CloseScreen(ScreenId.SettingScreen, false);
        Game.QuorrelTutorialScene(false, false);
    }

    static void AskForSupport()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId);
    }

    void RateUs()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert())
            Run(TarselRateUsUtils.RequestReviewFlow((_, reason) => QZPopUpManager.Instance?.ShowNotice(reason)));
    }

    /// <summary>From now on the player's choices count for more than those of his weapon.</summary>
    static void KeepChoices() => Kept.isUserModifiedControls = true;

    void OnTabChanged(int chosen, Node? page)
    {
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++)
        {
            var face = m_tabGroup.GetTabButtonList()[i].Node.Find("Face")!.Get<Panel>()!;
            bool isChosen = m_tabGroup.GetTabButtonList()[i].Node.Index == chosen;
            face.Style = isChosen ? "secondary" : "menu";
            face.Rect.OffsetMax = new(isChosen ? kTabOver : 0, 0);
        }
        if (page == null) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        int place = 0;
        foreach (var card in page.Children)
        {
            card.Scale = new(kCardScale);
            card.ScaleTo(1, 1, kCardTime).With(Ease.OutBack).After(kCardDelay * place++).InAppTime();
        }
    }

    void OnMusicChanged(float volume)
    {
        QZ_SoundManager.Instance.SetBgMusicVolumeLevel(volume);
        Controls?.SetVolume(volume);
        ShowLevels();
    }

    void OnEffectsChanged(float volume)
    {
        QZ_SoundManager.Instance.SetSFXVolumeLevel(volume);
        Controls?.SetSfxVolume(volume);
        ShowLevels();
        // a click now and then lets the player hear how loud it is
        if (Clock.AppNow < mNextSample) return;
        mNextSample = Clock.AppNow + kBetweenSamples;
        QZ_SoundManager.Instance.PlayButtonClickClip();
    }

    void OnSensitivityChanged(float value)
    {
        Kept.aimSensitivtyLevel = value;
        Controls?.SetWeaponAimSensitivity(Kept.aimSensitivtyLevel);
        ShowLevels();
    }

    void ShowLevels()
    {
        mMusicLevel.Text = $"{mMusicSlider.Value * 100:0}";
        mSFXLevel.Text = $"{mSFXSlider.Value * 100:0}";
        mSensitivityLevel.Text = mSensitivitySlider.Value.ToString("0.0", CultureInfo.InvariantCulture);
    }

    static void OnFpsChanged(PerformanceSettingOptions.FpsOptions value)
    {
        int rate = value == PerformanceSettingOptions.FpsOptions.Fps60 ? 60 : 30;
        if (rate != Clock.Rate) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        Clock.Rate = Kept.StoredGameFps = rate;
    }

    void OnLanguagePicked(int index)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Texts.Language = mLanguagesAvaiable[index];
    }

    void OnCountryChanged(string country) => SetCountryDetails();

    void SetJoystickStyle(bool isFixed)
    {
        Kept.isFixedJoystick = isFixed;
        Scenes.Find<WalkSticks>()?.ShowChosenStick();
        UpdateButtonStatus();
    }
}
