using Protocol.Rooms;
using QZ.VoiceChat;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the voice buttons in rooms where the player can join the voice chat, and the panel that they open.</summary>
public sealed class VoiceChatUIManager : Component
{
    const int kFrontOrder = 1, kBackOrder = -1;
    const int kDropDownRows = 3, kHintGap = 34, kButtonGap = 14;
    const float kHintTime = 2, kHintFadeTime = 2, kChannelHintTime = 4, kErrorTime = 3;

    static readonly Dictionary<VoiceChannelType, string> channelOptions = new()
    {
        [VoiceChannelType.ALL] = "ALL",
        [VoiceChannelType.TEAM] = "TEAM",
        [VoiceChannelType.SQUAD] = "SQUAD",
    };

    static readonly PlayerOwned<VoiceChatUIManager?> instance = new(() => null);

    [Field] VoiceChatUI m_voiceChatUI = null!;
    [Field] Canvas m_UICanvas = null!;
    [Field] FadeGroup canvasCG = null!;
    [Field] QZFadingPopup m_fadingChatBubble = null!;
    [Field] Node mHintTail = null!;
    [Field] Button m_voiceChatBtn = null!;
    [Field] QZRestrictedDropDown m_channelSelector = null!;
    [Field] VoiceChatButtonGrp m_voiceChatBtnGrp = null!;
    [Field] Node m_voiceChatBtnGrpRect = null!;
    [Field] VoiceChatButtonToggle m_voiceChatButtonToggle = null!;

    /// <summary>Position of the voice buttons in lobbies and at the results.</summary>
    [Field] Vector2 mHigh;

    /// <summary>Position of the voice buttons during play, unless the mode sets another one.</summary>
    [Field] Vector2 mInGame;

    /// <summary>Position of the voice buttons in a meeting, unless the mode sets another one.</summary>
    [Field] Vector2 mAtTable;

    VoiceHints mHints = null!;

    /// <summary>
    /// The screen that was on top when the match last changed its state, for example the meeting. The voice buttons lie right above it. Null in lobbies and
    /// during play.
    /// </summary>
    PopUp? mMatchScreen;
    bool mIsBehind;
    VLAudioDucker? audioDucker;
    Vector2 mListButtonPosition;
    List<VoiceChannelType> supportChannelTypes = [];
    bool isChannelSelectionInitDone, didSeeTeamMsg, mHasAskedForMicrophone;

    /// <summary>True if the player has died in the current meeting. The hint for ghosts then waits until play goes on.</summary>
    bool mHasDiedInMeeting;
    SubState gameState;

    static GameManager gameManager => GameManager.GetInstance();
    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;
    static string SettingName => Voice.SettingsConfig?.NameLocalized ?? "";

    /// <summary>Index of the player's channel in the channel selector; 0 if the channel isn't offered there.</summary>
    int SelectedChannelIndex => Math.Max(0, supportChannelTypes.IndexOf(Voice.SelectedVoiceChannelType));

    public static VoiceChatUIManager? GetInstance() => instance.Value.IsAlive() ? instance.Value : null;

    /// <summary>Area of the voice buttons; null if the player can't join a voice chat, for example when alone with bots.</summary>
    public static Box? Buttons => GetInstance() is { m_voiceChatBtnGrpRect: { Active: true } buttons } ? buttons.Rect!.Box : null;

    public static void Init()
    {
        if (GetInstance() != null) return;
        VoiceChatManager.Init(gameManager);
        var node = Content.Get<Template>(nameof(VoiceChatUIManager))!.Make();
        node.Lasts = true;
        instance.Value = node.Get<VoiceChatUIManager>();
    }

    protected override void OnCreated()
    {
        mHints = new();
        mListButtonPosition = m_voiceChatBtn.Rect!.Position;
        m_voiceChatBtn.Tapped += OnVoiceChatBtnTap;
        var initialState = new VoiceChatButtonGrpInitArgs(canTalk: true, isMicMuted: false, canListen: true, isSpeakerMuted: false);
        m_voiceChatBtnGrp.Init(WithHandlers(initialState));
        ShowAudioButtons(value: false);
    }

    protected override void OnEnabled()
    {
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview += ShowCanvasGroup;
        GameActionManager.UIActions.OnReadyToShowTutorial += OnScreenShown;
        Voice.OnVoiceChatStateChange += LoadVoiceChatUI;
        Voice.OnVoiceChatEnded += ResetUI;
        Voice.OnVoiceChannelPlayerListUpdate += m_voiceChatUI.UpdatePlayerList;
        Voice.OnMicMuteStateChanged += m_voiceChatBtnGrp.MuteMic;
        Voice.OnSpeakerMuteStateChanged += OnSpeakerMuteStateChanged;
        Voice.OnVoiceChatJoined += OnVoiceChatJoined;
        Voice.OnVoiceChatTroubled += ShowError;
        Voice.OnSpeechAudioEnergyChangedForOthers += ShowSpeechAnimation;
        var events = QZ_GameEventHandler.Instance();
        events.OnPlayerDead += OnPlayerDead;
        events.OnEjectScreenClosed += OnEjectScreenClosed;
        events.OnCustomizeStoreOpened += PutBehind;
        events.OnMiniMapOpened += PutBehind;
        events.OnGameStateChanged += OnGameStateChanged;
        Texts.Changed += OnLocalize;
    }

    protected override void OnDisabled()
    {
        GameActionManager.CustomLobbyShopUIAction.ShowLobbyPreview -= ShowCanvasGroup;
        GameActionManager.UIActions.OnReadyToShowTutorial -= OnScreenShown;
        Voice.OnVoiceChatStateChange -= LoadVoiceChatUI;
        Voice.OnVoiceChatEnded -= ResetUI;
        Voice.OnVoiceChannelPlayerListUpdate -= m_voiceChatUI.UpdatePlayerList;
        Voice.OnMicMuteStateChanged -= m_voiceChatBtnGrp.MuteMic;
        Voice.OnSpeakerMuteStateChanged -= OnSpeakerMuteStateChanged;
        Voice.OnVoiceChatJoined -= OnVoiceChatJoined;
        Voice.OnVoiceChatTroubled -= ShowError;
        Voice.OnSpeechAudioEnergyChangedForOthers -= ShowSpeechAnimation;
        var events = QZ_GameEventHandler.Instance();
        events.OnPlayerDead -= OnPlayerDead;
        events.OnEjectScreenClosed -= OnEjectScreenClosed;
        events.OnCustomizeStoreOpened -= PutBehind;
        events.OnMiniMapOpened -= PutBehind;
        events.OnGameStateChanged -= OnGameStateChanged;
        Texts.Changed -= OnLocalize;
        Voice.StopVoiceChat();
    }

    protected override void OnDestroyed() => audioDucker?.Dispose();

    /// <summary>Lowers the game's sounds during a call. Not in use: the sound manager does this.</summary>
    public void InitAudioDucker() => audioDucker ??= new VLAudioDucker(Voice.GetPlayerId());

    protected override void OnPaused(bool paused) => VoiceChatManager.GetInstance()?.OnAppPauseChanged(paused);

    void MoveButtons(SubState state)
    {
        switch (state)
        {
            case SubState.None or SubState.Lobby: VoicChatBtnGroupMove(reset: true); break;
            case SubState.Meeting: VoicChatBtnGroupMove(reset: false); break;
            case SubState.GameEnd or SubState.GameStats: VoicChatBtnGroupMoveForVictory(); break;
            default: VoicChatBtnGroupMoveForInGame(); break;
        }
    }

    /// <summary>Places the buttons for a lobby if <paramref name="reset"/> is true, else for a meeting.</summary>
    void VoicChatBtnGroupMove(bool reset)
    {
        if (reset) Place(mHigh);
        else if (MatchFamilies.Current?.VoiceButtons is { } positionOfMode) Place(positionOfMode);
        // In the corner of a meeting, the button that opens the panel moves next to the others.
        else Place(mAtTable, listButton: new(m_voiceChatBtnGrp.Rect.Size.X + kButtonGap, 0));
    }

    /// <summary>Places the buttons during play, when map and tasks take up the upper corner.</summary>
    void VoicChatBtnGroupMoveForInGame() => Place(MatchFamilies.Current?.VoiceButtons ?? mInGame);

    /// <summary>Places the buttons below the title of the results.</summary>
    void VoicChatBtnGroupMoveForVictory() => Place(mHigh);

    /// <param name="listButton">Position of the button that opens the panel, relative to the others; null for its usual one below them.</param>
    void Place(Vector2 position, Vector2? listButton = null)
    {
        m_voiceChatBtnGrpRect.Rect!.Position = position;
        m_voiceChatButtonToggle.Rect.Position = position;
        m_voiceChatBtn.Rect.Position = listButton ?? mListButtonPosition;
    }

    /// <summary>Keeps the buttons right above the screen of a meeting or of the results, if one is open, but below any other screen.</summary>
    protected override void OnFrame()
    {
        bool isMatchScreenOpen = mMatchScreen is { Node.IsActive: true } screen && screen.IsAlive();
        int? matchScreenOrder = isMatchScreenOpen ? mMatchScreen!.Node.Get<Canvas>()?.Order : null;
        // With the same order as the screen, the buttons lie above it, since they come later in the tree.
        m_UICanvas.Order = mIsBehind ? kBackOrder : matchScreenOrder ?? kFrontOrder;
    }

    /// <summary>Puts the buttons behind everything else while a screen needs the whole window.</summary>
    public void PutBehind(bool isBehind) => mIsBehind = isBehind;

    void ShowCanvasGroup(bool value) => canvasCG.Show(value);

    static VoiceChatButtonGrpInitArgs CurrentState => new(Voice.CheckIfCanTalk(Voice.IsAlive, Voice.IsSpectator), Voice.IsMicMuted(),
        Voice.CheckIfCanListen(Voice.IsAlive), Voice.IsSpeakerMuted());

    VoiceChatButtonGrpInitArgs WithHandlers(VoiceChatButtonGrpInitArgs args) => args with
    {
        onMicMuteChanged = onMicToggleChanged,
        onSpeakerMuteChanged = onSpeakerToggleChanged,
        onMicTap = OnMicTap,
        onSpeakerTap = OnSpeakerTap,
    };

    void LoadVoiceChatUI(VoiceChatSettings audioDetails, bool canJoinVoiceChat)
    {
        ShowAudioButtons(canJoinVoiceChat && Voice.HasEnoughPlayersForVoiceChat);
        m_voiceChatUI.UpdatePlayerList(gameManager.GetPlayersInVoiceChannel());
    }

    /// <summary>Whether to show the small toggle instead of the buttons: if the player can neither talk nor listen, or is dead and can't talk.</summary>
    static bool CheckToShowVoiceChatToggle(bool canTalk, bool canListen) => !canTalk && (!canListen || !Voice.IsAlive);

    /// <summary>Updates the buttons, the panel and the small toggle to what the player may do now.</summary>
    void UpdateAudioButtons()
    {
        if (!m_voiceChatBtnGrpRect.Active) return;
        var (canTalk, isMicMuted, canListen, isSpeakerMuted) = CurrentState;
        bool isSmall = CheckToShowVoiceChatToggle(canTalk, canListen);
        m_voiceChatBtnGrp.UpdateAudioButtons(canTalk, isMicMuted, canListen, isSpeakerMuted, hideBtnIfDisabled: isSmall);
        m_voiceChatUI.UpdateAudioButtons(canTalk, isMicMuted, canListen, isSpeakerMuted);
        m_voiceChatButtonToggle.Node.Active = isSmall;
        m_voiceChatButtonToggle.SetButtonUI(Voice.IsAlive, Voice.IsSpectator, WithHandlers(CurrentState), GhostColor(), SettingName);
        // The title of a meeting takes up the space next to the small toggle.
        bool hasSpace = !isSmall || gameState != SubState.Meeting;
        m_voiceChatBtn.Node.Active = hasSpace && (canTalk || canListen);
        if (!m_voiceChatBtn.Node.Active) HideVoiceChatUI();
    }

    void ShowAudioButtons(bool value)
    {
        m_voiceChatBtnGrpRect.Active = value;
        if (!value)
        {
            m_voiceChatButtonToggle.Node.Active = false;
            HideVoiceChatUI();
            return;
        }
        UpdateAudioButtons();
        bool isSmall = m_voiceChatButtonToggle.Node.Active;
        ShowVoiceChannelSelector(!isSmall);
    }

    void OnLocalize() => m_voiceChatButtonToggle.SetHeader(SettingName);

    static Color GhostColor()
    {
        if (Voice.IsSpectator || Voice.IsAlive || gameManager.GameData.GetMyPlayer()?.Avatar is not { } avatar) return Color.White;
        return gameManager.GameObjectData.Colors.FirstOrDefault(color => color.Id == avatar.Color)?.Color ?? Color.White;
    }

    void ShowVoiceChannelSelector(bool value)
    {
        var channelTypes = gameManager.GetChannelTypesSupported();
        bool hasMatchBegun = gameState >= SubState.InGame;
        bool isShown = value && channelTypes.Count > 1 && hasMatchBegun;
        m_channelSelector.Node.Active = isShown;
        if (!isShown) return;
        InitVoiceChannelSelector(channelTypes);
        // A match may begin in another channel than its lobby.
        int selected = SelectedChannelIndex;
        m_channelSelector.SetCurrentSelectedDropDown(channelOptions[supportChannelTypes[selected]], selected);
    }

    void InitVoiceChannelSelector(List<VoiceChannelType> channelTypes)
    {
        if (isChannelSelectionInitDone) return;
        isChannelSelectionInitDone = true;
        supportChannelTypes = [.. channelOptions.Keys.Where(channelTypes.Contains)];
        m_channelSelector.InitializeDropDownAsEditable(
            header: "",
            options: [.. supportChannelTypes.Select(type => channelOptions[type])],
            currentValue: 0,
            shouldCloseOnOptionChoose: true,
            numRowsToDisplay: kDropDownRows,
            onDropdownOpened: null,
            onValueChanged: OnVoiceChannelSelected,
            isButtonEnabled: true);
        var other = supportChannelTypes[SelectedChannelIndex == 0 ? 1 : 0];
        // If the other channel is that of all players, the player already talks only to their own team.
        if (didSeeTeamMsg || other == VoiceChannelType.ALL) return;
        didSeeTeamMsg = true;
        ShowFadingPopup(ScriptLocalization.Get($"Switch to {channelOptions[other]} to talk only with your team mates"), kChannelHintTime);
    }

    void OnVoiceChannelSelected(int option)
    {
        if (supportChannelTypes[option] != Voice.SelectedVoiceChannelType) gameManager.InitVoiceChat(raiseEvent: true, supportChannelTypes[option]);
    }

    void OnSpeakerMuteStateChanged(bool isMuted)
    {
        m_voiceChatBtnGrp.MuteSpeaker(isMuted);
        m_voiceChatButtonToggle.MuteSpeaker(isMuted);
    }

    void ShowSpeechAnimation(float audioEnergy)
    {
        if (m_voiceChatButtonToggle.Node.Active) m_voiceChatButtonToggle.ShowSpeechAnimation(audioEnergy);
        else m_voiceChatBtnGrp.ShowSpeechAnimation(audioEnergy);
    }

    void ResetUI()
    {
        HideMessageBubble();
        ShowAudioButtons(value: false);
        isChannelSelectionInitDone = false;
    }

    void onMicToggleChanged(bool isMuted)
    {
        Voice.MuteMic(isMuted);
        UpdateAudioButtons();
    }

    void onSpeakerToggleChanged(bool isMuted)
    {
        Voice.MuteSpeaker(isMuted);
        UpdateAudioButtons();
        m_voiceChatUI.UpdatePlayerList(gameManager.GetPlayersInVoiceChannel());
    }

    /// <summary>
    /// Called when a tap has muted or unmuted the microphone. Saves the choice, and asks for permission to use the microphone if it is missing.
    /// </summary>
    void OnMicTap()
    {
        Voice.SaveGlobalMicMutedSetting(Voice.IsMicMuted(), didMuteManually: true);
        RequestMicPermission();
    }

    static void OnSpeakerTap() => Voice.SaveGlobalSpeakerMutedSetting(Voice.IsSpeakerMuted(), didMuteManually: true);

    void OnVoiceChatBtnTap()
    {
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        ShowVoiceChatUI(gameManager.GetPlayersInVoiceChannel(), SettingName, Voice.SettingsConfig?.DescLocalized ?? "");
    }

    void ShowVoiceChatUI(List<IPlayer>? players, string header, string desc) =>
        m_voiceChatUI.InitUI(new VoiceChatUIInitArgs(VLSDKManager.PlayerId, players, Voice.CheckIfCanTalk, WithHandlers(CurrentState), header, desc));

    void HideVoiceChatUI() => m_voiceChatUI.Hide();

    /// <summary>Asks for permission to use the microphone if it is missing. A player who agrees is unmuted.</summary>
    void RequestMicPermission() => MicrophonePrompt.CheckAndShowMicRequestPopup(isAllowed =>
    {
        if (!isAllowed) return;
        Voice.SaveGlobalMicMutedSetting(isMuted: false, didMuteManually: true);
        onMicToggleChanged(isMuted: false);
    });

    /// <summary>Asks for permission to use the microphone, once and only in a private lobby. A public lobby may be over before the player answers.</summary>
    void OnVoiceChatJoined()
    {
        if (mHasAskedForMicrophone || gameState != SubState.Lobby || gameManager.IsPublic()) return;
        mHasAskedForMicrophone = true;
        RequestMicPermission();
    }

    static void HideAlertDialog() => UIManager.Instance.CloseScreen(ScreenId.VoiceChatPermissionDialogId);
    void HideMessageBubble() => m_fadingChatBubble.StopFadeAndClose();
    void ShowError(string message) => ShowFadingPopup(message, kErrorTime);

    void OnScreenShown(string screenId)
    {
        if (screenId == "home") HideVoiceChatUI();
    }

    void OnGameStateChanged(SubState state)
    {
        SubState before = gameState;
        gameState = state;
        MoveButtons(state);
        if (state != before)
        {
            if (state != SubState.Lobby)
            {
                // An open voice panel or a question about the microphone would cover the match.
                HideAlertDialog();
                HideVoiceChatUI();
            }
            ShowHintFor(state, before);
            mHasDiedInMeeting = false;
        }
        mMatchScreen = state is SubState.Lobby or SubState.InGame ? null : UIManager.Instance.GetTopScreen();
    }

    /// <summary>Shows the hint for the part of the match that has just begun, if there is one.</summary>
    void ShowHintFor(SubState state, SubState before)
    {
        bool hasMatchBegun = state == SubState.InGame && before is SubState.GameStart or SubState.Lobby;
        bool isGhostHintDue = state == SubState.InGame && mHasDiedInMeeting;
        if (hasMatchBegun) ShowHint(mHints.AtStart());
        if (state == SubState.Meeting) ShowHint(mHints.AtMeeting());
        if (isGhostHintDue) ShowHint(mHints.AtDeath());
    }

    /// <summary>Shows the hint for ghosts. A player who dies in a meeting gets it when play goes on, since other rules apply in meetings.</summary>
    void OnPlayerDead(DeadReason deathReason)
    {
        if (deathReason is not (DeadReason.KILLED or DeadReason.EJECTED)) return;
        mHasDiedInMeeting = gameState == SubState.Meeting;
        if (!mHasDiedInMeeting) ShowHint(mHints.AtDeath());
    }

    void OnEjectScreenClosed(bool isMainPlayerEjected)
    {
        if (isMainPlayerEjected && gameState != SubState.GameEnd) OnPlayerDead(DeadReason.EJECTED);
    }

    void ShowHint(string? message)
    {
        if (message != null) ShowFadingPopup(message, kHintTime);
    }

    void ShowFadingPopup(string message, float visibleTime)
    {
        bool isInMeeting = gameState == SubState.Meeting;
        m_fadingChatBubble.Rect!.Position = isInMeeting ? HintPositionInMeeting() : HintPositionBesideButtons();
        mHintTail.Active = !isInMeeting;
        m_fadingChatBubble.InitPopup(message, kHintFadeTime, fadeDelay: visibleTime);
    }

    /// <summary>Position at the right edge of the screen, since the title of a meeting takes up the space next to the buttons.</summary>
    Vector2 HintPositionInMeeting() => new(Rect.Size.X - m_fadingChatBubble.Rect!.Size.X - mAtTable.X, mAtTable.Y);

    Vector2 HintPositionBesideButtons()
    {
        var buttons = m_voiceChatButtonToggle.Node.Active ? m_voiceChatButtonToggle.Rect! : m_voiceChatBtnGrpRect.Rect!;
        var besideButtons = buttons.Position + new Vector2(buttons.Size.X + kHintGap, 0);
        // Some modes place the buttons at the upper edge, which is above their position in lobbies.
        bool areButtonsAtEdge = buttons.Position.Y > mHigh.Y;
        if (!areButtonsAtEdge) return besideButtons;
        // There, the player count of the match is next to the buttons, so the message appears further down, next to the button that opens the panel.
        float offsetOfListButton = mListButtonPosition.Y - kButtonGap;
        return besideButtons + new Vector2(0, offsetOfListButton);
    }
}
