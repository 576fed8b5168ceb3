using Protocol.Rooms;
using QZ.VoiceChat;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The voice buttons that stand above every room, and the panel that they open.</summary>
public sealed class VoiceChatUIManager : Component
{
    const int kAboveTheRoom = 1, kBehind = -1;
    const int kRows = 3, kHintGap = 34, kGap = 14;
    const float kHintStays = 2, kHintFades = 2, kChannelHintStays = 4, kTroubleStays = 3;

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
    [Field] Vector2 mHigh;
    [Field] Vector2 mInGame;
    [Field] Vector2 mAtTable;

    VoiceHints mHints = null!;

    /// <summary>The table or the results, which belong to the match: they lie below the buttons, and whatever opens above them covers both.</summary>
    PopUp? mTable;
    bool mIsBehind;
    VLAudioDucker? audioDucker;
    Vector2 mListStands;
    List<VoiceChannelType> supportChannelTypes = [];
    bool isChannelSelectionInitDone, mIsNewGhost, didSeeTeamMsg, mHasAsked;
    SubState gameState;

    static GameManager gameManager => GameManager.GetInstance();
    static VoiceChatManager Voice => VoiceChatManager.GetInstance()!;
    static string SettingName => Voice.SettingsConfig?.NameLocalized ?? "";

    public static VoiceChatUIManager? GetInstance() => instance.Value.IsAlive() ? instance.Value : null;

    /// <summary>What the buttons take of the screen, from two players on: who is alone with bots has nobody to talk to.</summary>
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
        mListStands = m_voiceChatBtn.Rect!.Position;
        m_voiceChatBtn.Tapped += OnVoiceChatBtnTap;
        m_voiceChatBtnGrp.Init(WithHandlers(new(true, false, true, false)));
        ShowAudioButtons(false);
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
        Voice.OnVoiceChatTroubled += ShowTrouble;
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
        Voice.OnVoiceChatTroubled -= ShowTrouble;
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

    /// <summary>Lowers every sound of the game in a call. Clicks and music give way to voices without it.</summary>
    public void InitAudioDucker() => audioDucker ??= new VLAudioDucker(Voice.GetPlayerId());

    protected override void OnPaused(bool paused) => VoiceChatManager.GetInstance()?.OnAppPauseChanged(paused);

    void MoveButtons(SubState state)
    {
        switch (state)
        {
            case SubState.None or SubState.Lobby: VoicChatBtnGroupMove(true); break;
            case SubState.Meeting: VoicChatBtnGroupMove(false); break;
            case SubState.GameEnd or SubState.GameStats: VoicChatBtnGroupMoveForVictory(); break;
            default: VoicChatBtnGroupMoveForInGame(); break;
        }
    }

    /// <summary>In a meeting the first guest sits below the upper corner.</summary>
    void VoicChatBtnGroupMove(bool reset) => Place(reset ? mHigh : MatchFamilies.Current?.VoiceButtons ?? mAtTable);

    /// <summary>While people walk and fight, the upper corner belongs to their map and their tasks.</summary>
    void VoicChatBtnGroupMoveForInGame() => Place(MatchFamilies.Current?.VoiceButtons ?? mInGame);

    /// <summary>Below the title of the results.</summary>
    void VoicChatBtnGroupMoveForVictory() => Place(mHigh);

    void Place(Vector2 place)
    {
        m_voiceChatBtnGrpRect.Rect!.Position = m_voiceChatButtonToggle.Rect!.Position = place;
        m_voiceChatBtn.Rect!.Position = place == mAtTable ? new(m_voiceChatBtnGrp.Rect!.Size.X + kGap, 0) : mListStands;
    }

    /// <summary>At the height of its table they are drawn later, and still below the next screen.</summary>
    protected override void OnFrame() => m_UICanvas.Order = mIsBehind ? kBehind
        : mTable is { Node.IsActive: true } table && table.IsAlive() && table.Node.Get<Canvas>() is { Order: { } order } ? order
        : kAboveTheRoom;

    /// <summary>What is open now needs the whole picture.</summary>
    public void PutBehind(bool isOpen) => mIsBehind = isOpen;

    void ShowCanvasGroup(bool value) => canvasCG.Show(value);

    // What they show.

    static VoiceChatButtonGrpInitArgs Now => new(Voice.CheckIfCanTalk(Voice.IsAlive, Voice.IsSpectator), Voice.IsMicMuted(),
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

    /// <summary>Who can't talk needs no microphone button: a small switch does.</summary>
    static bool CheckToShowVoiceChatToggle(bool canTalk, bool canListen) => !canTalk && (!canListen || !Voice.IsAlive);

    /// <summary>Both groups and the small switch show what holds now.</summary>
    void UpdateAudioButtons()
    {
        if (!m_voiceChatBtnGrpRect.Active) return;
        var (canTalk, isMicMuted, canListen, isSpeakerMuted) = Now;
        bool isSmall = CheckToShowVoiceChatToggle(canTalk, canListen);
        m_voiceChatBtnGrp.UpdateAudioButtons(canTalk, isMicMuted, canListen, isSpeakerMuted, hideBtnIfDisabled: isSmall);
        m_voiceChatUI.UpdateAudioButtons(canTalk, isMicMuted, canListen, isSpeakerMuted);
        m_voiceChatButtonToggle.Node.Active = isSmall;
        m_voiceChatButtonToggle.SetButtonUI(Voice.IsAlive, Voice.IsSpectator, WithHandlers(Now), GhostColor(), SettingName);
        // beside the small switch a meeting has its title
        m_voiceChatBtn.Node.Active = isSmall ? canListen && gameState != SubState.Meeting : canTalk || canListen;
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
        ShowVoiceChannelSelector(!m_voiceChatButtonToggle.Node.Active);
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
        value &= channelTypes.Count > 1 && gameState >= SubState.InGame;
        m_channelSelector.Node.Active = value;
        if (!value) return;
        InitVoiceChannelSelector(channelTypes);
        // A match may begin in another channel than its lobby.
        int chosen = Math.Max(0, supportChannelTypes.IndexOf(Voice.SelectedVoiceChannelType));
        m_channelSelector.SetCurrentSelectedDropDown(channelOptions[supportChannelTypes[chosen]], chosen);
    }

    void InitVoiceChannelSelector(List<VoiceChannelType> channelTypes)
    {
        if (isChannelSelectionInitDone) return;
        isChannelSelectionInitDone = true;
        supportChannelTypes = [.. channelOptions.Keys.Where(channelTypes.Contains)];
        m_channelSelector.InitializeDropDownAsEditable("", [.. supportChannelTypes.Select(type => channelOptions[type])],
            0, true, kRows, null, OnVoiceChannelSelected, true);
        // Who talks only with his own people already needs no word of it.
        var other = supportChannelTypes[supportChannelTypes.IndexOf(Voice.SelectedVoiceChannelType) > 0 ? 0 : 1];
        if (didSeeTeamMsg || other == VoiceChannelType.ALL) return;
        didSeeTeamMsg = true;
        ShowFadingPopup(ScriptLocalization.Get($"Switch to {channelOptions[other]} to talk only with your team mates"), kChannelHintStays);
    }

    void OnVoiceChannelSelected(int option)
    {
        if (supportChannelTypes[option] != Voice.SelectedVoiceChannelType) gameManager.InitVoiceChat(true, supportChannelTypes[option]);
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
        ShowAudioButtons(false);
        isChannelSelectionInitDone = false;
    }

    // What the player does.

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

    /// <summary>A microphone that is not allowed has stayed off.</summary>
    void OnMicTap()
    {
        Voice.SaveGlobalMicMutedSetting(Voice.IsMicMuted(), true);
        RequestMicPermission();
    }

    static void OnSpeakerTap() => Voice.SaveGlobalSpeakerMutedSetting(Voice.IsSpeakerMuted(), true);

    void OnVoiceChatBtnTap()
    {
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        ShowVoiceChatUI(gameManager.GetPlayersInVoiceChannel(), SettingName, Voice.SettingsConfig?.DescLocalized ?? "");
    }

    void ShowVoiceChatUI(List<IPlayer>? players, string header, string desc) =>
        m_voiceChatUI.InitUI(new VoiceChatUIInitArgs(VLSDKManager.PlayerId, players, Voice.CheckIfCanTalk, WithHandlers(Now), header, desc));

    void HideVoiceChatUI() => m_voiceChatUI.Hide();

    /// <summary>Whoever says yes wants to be heard.</summary>
    void RequestMicPermission() => MicrophonePrompt.CheckAndShowMicRequestPopup(isAllowed =>
    {
        if (!isAllowed) return;
        Voice.SaveGlobalMicMutedSetting(false, true);
        onMicToggleChanged(false);
    });

    // What happens around him.

    /// <summary>A public lobby is over before he could answer: there he finds the button himself.</summary>
    void OnVoiceChatJoined()
    {
        if (mHasAsked || gameState != SubState.Lobby || gameManager.IsPublic()) return;
        mHasAsked = true;
        RequestMicPermission();
    }

    static void HideAlertDialog() => UIManager.Instance.CloseScreen(ScreenId.VoiceChatPermissionDialogId);
    void HideMessageBubble() => m_fadingChatBubble.StopFadeAndClose();
    void ShowTrouble(string message) => ShowFadingPopup(message, kTroubleStays);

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
            // A match does not wait for an answer.
            if (state != SubState.Lobby) HideAlertDialog();
            if (state == SubState.InGame && before is SubState.GameStart or SubState.Lobby) ShowHint(mHints.AtStart());
            if (state == SubState.Meeting) ShowHint(mHints.AtMeeting());
            if (state == SubState.InGame && mIsNewGhost) ShowHint(mHints.AtDeath());
            mIsNewGhost = false;
            if (state != SubState.Lobby) HideVoiceChatUI();
        }
        mTable = state is SubState.Lobby or SubState.InGame ? null : UIManager.Instance.GetTopScreen();
    }

    /// <summary>Who is voted out hears what holds for ghosts when he is among them: at the table it is something else.</summary>
    void OnPlayerDead(DeadReason deathReason)
    {
        if (deathReason is not (DeadReason.KILLED or DeadReason.EJECTED)) return;
        mIsNewGhost = gameState == SubState.Meeting;
        if (!mIsNewGhost) ShowHint(mHints.AtDeath());
    }

    void OnEjectScreenClosed(bool isMainPlayerEjected)
    {
        if (isMainPlayerEjected && gameState != SubState.GameEnd) OnPlayerDead(DeadReason.EJECTED);
    }

    void ShowHint(string? message)
    {
        if (message != null) ShowFadingPopup(message, kHintStays);
    }

    void ShowFadingPopup(string message, float stays)
    {
        var beside = m_voiceChatButtonToggle.Node.Active ? m_voiceChatButtonToggle.Rect! : m_voiceChatBtnGrpRect.Rect!;
        // beside the buttons a meeting has its title
        bool isAtTable = gameState == SubState.Meeting;
        // beside buttons at the upper edge a match counts its players
        float lower = beside.Position.Y > mHigh.Y ? mListStands.Y - kGap : 0;
        var bubble = m_fadingChatBubble.Rect!;
        bubble.Position = isAtTable
            ? new(Rect.Size.X - bubble.Size.X - mAtTable.X, mAtTable.Y)
            : beside.Position + new Vector2(beside.Size.X + kHintGap, lower);
        mHintTail.Active = !isAtTable;
        m_fadingChatBubble.InitPopup(message, kHintFades, fadeDelay: stays);
    }
}
