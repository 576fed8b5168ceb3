using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the settings of the room on tabs. The host of a private room can change them, everybody else can only look.</summary>
public sealed class QZGamePlaySettingScreen : LobbySidePopUp
{
    const string kSettingType = "<color=white> SETTING TYPE:</color> ", kDefaultColor = "#91FB5C", kCustomColor = "#FFAB00";

    [Field] Button m_closeBtn = null!;
    [Field] Label m_infoText = null!;
    [Field] Label m_hdrText = null!;
    [Field] List<TabButton> m_tabs = [];
    [Field] TabGroup m_tabGroup = null!;
    [Field] QZBaseGamePlaySettingListView mGeneralTabView = null!;
    [Field] QZBaseGamePlaySettingListView m_modeTabView = null!;
    [Field] QZVoiceChatTabView m_voiceChatView = null!;
    [Field] QZBaseGamePlaySettingListView m_StreamerPrivacyView = null!;
    [Field] Toggle m_useDefaultToggle = null!;
    [Field] Label m_useDefaultText = null!;
    [Field] Node m_useDefaultToggleHolder = null!;
    [Field] Label m_nonHostSettingTypePanel = null!;
    [Field] Button m_doneButton = null!;

    GameMode mCurrentGameMode;
    /// <summary>True if the host has changed an option since the room last sent its settings. Only then is the DONE button active.</summary>
    bool mHasChanges;

    /// <summary>False once the host has tapped DONE, which saves the changes and closes the screen.</summary>
    bool mShouldRevertBackToDefault;

    static HostChoices Choices => HostChoices.Current;
    static StreamerModeManager Streamer => StreamerModeManager.Instance;
    static bool IsHost => Game.GameData.IsHost();

    bool HasUnsavedChanges => IsHost && mHasChanges && mShouldRevertBackToDefault;

    static QZSettingType ModeList => Choices.Mode switch
    {
        GameMode.COPS_N_ROBBERS => QZSettingType.eCopsAndRobber,
        GameMode.HIDE_N_SEEK => QZSettingType.eHideAndSeek,
        _ => QZSettingType.eMurderMystery,
    };

    public static void Open(QZGamePlayTabs tab) =>
        UIManager.Instance.QueuePush(ScreenId.GamePlaySettingPopupId, new() { ["tab"] = (int)tab });

    public override void OnSetup()
    {
        m_useDefaultToggle.Changed += OnSettingTypeChangedViaToggleBtn;
        m_doneButton.Tapped += OnDoneButtonTapped;
        m_closeBtn.Tapped += OnCloseBtnClicked;
        m_hdrText.Text = GAME_SETTING;
        m_doneButton.Text = DONE;
        m_infoText.Text = "";
        m_tabs.ForEach(m_tabGroup.Subscribe);
        m_tabGroup.Init((index, _) => OnTabChanged(index));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        GamePlaySettingManager.OnGameConfigChanged += OnConfigChanged;
        GamePlaySettingManager.OnHostChanged += OnHostChanged;
        GamePlaySettingManager.OnSettingValueChangedByHost += OnSettingValueChangedByHost;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GamePlaySettingManager.OnGameConfigChanged -= OnConfigChanged;
        GamePlaySettingManager.OnHostChanged -= OnHostChanged;
        GamePlaySettingManager.OnSettingValueChangedByHost -= OnSettingValueChangedByHost;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeScreen(data.Get<int>("tab"));
        Show();
    }

    void InitializeScreen(int selectedTab)
    {
        // In an actor-component room, the settings popup below may have changes that aren't saved yet.
        if (!Game.IsACS()) Choices.TakeFromRoom();
        // Public rooms always use the defaults.
        if (Game.IsPublic()) GamePlaySettingManager.OnSettingTypeChanged(isDefault: true);
        mShouldRevertBackToDefault = true;
        if (!IsHost) QZ_UtilityClass.SetFadeOutTextMessage(m_infoText, GAME_SETTING_ACCESS_MSG);
        SetUpTabs(selectedTab);
        SetDoneButtonState(enabled: false);
    }

    /// <summary>Updates the tabs for the current mode, and selects the wanted one or, if that is hidden, the first visible one.</summary>
    void SetUpTabs(int wantedTab)
    {
        mCurrentGameMode = Choices.Mode;
        (string Name, bool IsShown)[] tabs =
        [
            (ScriptLocalization.Get("GENERAL"), HasRows(QZSettingType.eGeneral)),
            (QZ_UtilityClass.GetModeName(mCurrentGameMode), HasRows(ModeList)),
            (ScriptLocalization.Get("VOICE_CHAT"), GamePlaySettingManager.IsOffered(GameSettingOption.eVoiceChat)),
            (ScriptLocalization.Get("PRIVACY"), Streamer.IsCurrentPlayerAStreamer && HasRows(QZSettingType.eStreamerPrivacy)),
        ];
        foreach (var (index, tab) in m_tabs.Index())
        {
            tab.SetTabText(tabs[index].Name.ToUpperInvariant());
            tab.Node.Active = tabs[index].IsShown;
            tab.Deselect();
        }
        m_tabGroup.SetTabNotificationBadge((int)QZGamePlayTabs.eStreamerPrivacy, !Streamer.HasSeenStreamerModeSetting);
        m_tabGroup.ResetTab();
        int firstTab = Math.Max(0, Array.FindIndex(tabs, tab => tab.IsShown));
        int selectedTab = tabs[wantedTab].IsShown ? wantedTab : firstTab;
        m_tabGroup.SelectTab(selectedTab);

        static bool HasRows(QZSettingType type) => QZGamePlaySettingDetail.GetInstance().GamePlaySettingDetails.GetPositiveRoleSetting(type).Count > 0;
    }

    void OnTabChanged(int index)
    {
        SetSettingTypeUI();
        QZ_SoundManager.Instance.PlayButtonClickClip();
        switch ((QZGamePlayTabs)index)
        {
            case QZGamePlayTabs.eGeneral:
                mGeneralTabView.InitBase(QZSettingType.eGeneral);
                break;
            case QZGamePlayTabs.eMode:
                m_modeTabView.InitBase(ModeList);
                break;
            case QZGamePlayTabs.eVoiceChat:
                m_voiceChatView.InitializeVoiceChatTab();
                break;
            case QZGamePlayTabs.eStreamerPrivacy:
                // The setter counts the visits. The badge disappears after the second one.
                if (!Game.IsPublic() && IsHost && !Streamer.HasSeenStreamerModeSetting) Streamer.HasSeenStreamerModeSetting = true;
                m_StreamerPrivacyView.InitBase(QZSettingType.eStreamerPrivacy);
                break;
        }
    }

    void SetSettingTypeUI()
    {
        m_useDefaultToggleHolder.Active = IsHost;
        m_doneButton.Node.Active = IsHost;
        m_nonHostSettingTypePanel.Node.Active = !IsHost;
        m_useDefaultText.Text = ScriptLocalization.Get("USE_DEFAULT");
        m_useDefaultToggle.SetSilently(Choices.IsDefault);
        string settingType = Choices.IsDefault ? $"<color={kDefaultColor}>{DEFAULT}</color>" : $"<color={kCustomColor}>{CUSTOM}</color>";
        m_nonHostSettingTypePanel.Text = kSettingType + settingType;
    }

    void OnSettingTypeChangedViaToggleBtn(bool isDefault)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Choices.IsDefault = isDefault;
        GamePlaySettingManager.OnChangeOfSettingType?.Invoke(isDefault);
        // Despite its name, OnSettingTypeChanged is no event: it sends the settings to the room. An actor-component room doesn't store that the defaults are
        // off, so its response would switch them on again.
        bool canSend = isDefault || !Game.IsACS();
        if (canSend) GamePlaySettingManager.OnSettingTypeChanged(isDefault);
        // Also updates this screen and disables DONE, see OnConfigChanged.
        GamePlaySettingManager.OnGameConfigChanged?.Invoke();
    }

    void SetDoneButtonState(bool enabled)
    {
        mHasChanges = enabled;
        m_doneButton.Interactable = enabled;
    }

    /// <summary>Called when the host has changed an option, which DONE then saves, or has returned to the defaults, which are sent at once.</summary>
    void OnSettingValueChangedByHost(bool isDefault, GameSettingOption option, float value) => SetDoneButtonState(!isDefault);

    /// <summary>Called when the room has sent its settings, which replace unsaved changes, and when the host has switched the defaults on or off.</summary>
    void OnConfigChanged()
    {
        CheckAndUpdateUI();
        SetDoneButtonState(enabled: false);
    }

    /// <summary>Called when a player has left. If the local player is still the host, unsaved changes are kept.</summary>
    void OnHostChanged(Player? host)
    {
        CheckAndUpdateUI();
        if (host is not { IsMe: true }) SetDoneButtonState(enabled: false);
    }

    void CheckAndUpdateUI()
    {
        if (Choices.Mode != mCurrentGameMode) SetUpTabs(m_tabGroup.GetSelectedTabIndex());
        SetSettingTypeUI();
    }

    void OnDoneButtonTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClaimBtnClip);
        mShouldRevertBackToDefault = false;
        Choices.Send();
        Hide();
    }

    void OnCloseBtnClicked()
    {
        if (!HasUnsavedChanges)
        {
            Hide();
            return;
        }
        // CANCEL is the positive button here. The alert highlights CONFIRM nevertheless.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(SAVE_SETTING_CONFRIM, onCloseBtnClicked: HideWithoutSaving,
            onClickOfPosBtn: HideWithoutSaving, posBtnText: CANCEL, onClickOfNegBtn: OnDoneButtonTapped, negBtnText: CONFIRM);
    }

    /// <summary>Closes the screen with unsaved changes. <see cref="OnHidden"/> then returns the room to the default settings.</summary>
    void HideWithoutSaving() => Hide();

    protected override void OnHidden() => CheckForConfigRevert();

    /// <summary>Returns the room to the default settings if the host hasn't saved their changes.</summary>
    void CheckForConfigRevert()
    {
        if (HasUnsavedChanges) GamePlaySettingManager.OnSettingTypeChanged(isDefault: true);
    }
}
