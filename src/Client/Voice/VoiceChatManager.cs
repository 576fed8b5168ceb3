using Client;
using Protocol.Rooms;
using Tarsel.Core;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.VoiceChat;

/// <summary>Adapts the voice chat to the state of the game: which channel the player is in, and whether they may talk and listen there.</summary>
public sealed class VoiceChatManager : IDisposable
{
    const string MIC_MUTE_KEY = "mic_mute", SPEAKER_MUTE_KEY = "spk_mute", kHomeScreen = "home";

    static readonly PlayerOwned<VoiceChatManager?> sInstance = new(() => null);

    readonly GameManager gameManager;
    readonly GameEnteredEventListener mEntering;

    /// <summary>Whether microphone and speaker are on when the player joins a channel.</summary>
    VoiceCallSetting mAudioSetting = new(enableMic: true, enableSpeaker: true);
    VoiceChatChannelDetails channelDetails;
    PlayerMuteSetting playerCustomSetting;
    int voiceChatSettingType;
    bool mHasCompany;
    SubState gameState;

    VoiceChatManager(GameManager gameManager)
    {
        this.gameManager = gameManager;
        gameManager.RaiseEvent += ListenToEvents;
        mEntering = new GameEnteredEventListener(gameManager, _ => EnterRoom());
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        Scenes.Loaded += OnSceneLoaded;
        QZ_GameEventHandler.Instance().OnPlayerDead += OnPlayerDead;
        QZ_GameEventHandler.Instance().OnGameStateChanged += OnGameStateChanged;
        GameActionManager.UIActions.OnReadyToShowTutorial += OnScreenShown;
        Sdk.OnAudioChannelUserJoined += OnAudioChannelUserJoined;
        Sdk.OnAudioChannelUserLeft += OnAudioChannelUserLeft;
        Sdk.OnAudioChannelUserMuted += OnAudioChannelUserMuted;
        Sdk.OnAudioCallAudioEnergyChanged += OnAudioCallAudioEnergyChanged;
        Sdk.OnAudioChannelSpeakerMuted += OnAudioChannelSpeakerMuted;
        Sdk.OnAudioSDKError += OnAudioSDKError;
        ResetPlayerMuteSetting();
    }

    /// <summary>Called with the voice settings of the room, and whether the player may join the voice chat.</summary>
    public Action<VoiceChatSettings, bool>? OnVoiceChatStateChange;
    public Action<List<IPlayer>?>? OnVoiceChannelPlayerListUpdate;
    public Action? OnVoiceChatEnded;

    /// <summary>Called when the player is no longer alone in the voice channel. A player with microphone and speaker muted counts as alone.</summary>
    public Action? OnVoiceChatJoined;

    /// <summary>Called with an error message for the player.</summary>
    public Action<string>? OnVoiceChatTroubled;
    public Action<bool>? OnMicMuteStateChanged;
    public Action<bool>? OnSpeakerMuteStateChanged;

    /// <summary>Called with the energy of another player's speech, except during play in Hide &amp; Seek.</summary>
    public Action<float>? OnSpeechAudioEnergyChangedForOthers;

    /// <summary>Called with channel, player and the energy of their speech.</summary>
    public Action<string, string, float>? OnVoiceChannelAudioEnergyChanged;
    public Action<string, IVoiceChannelParticipant>? OnVoiceChannelUserJoined;

    /// <summary>Called with channel and player when a player has left the channel.</summary>
    public Action<string, string>? OnVoiceChannelUserLeft;

    /// <summary>
    /// Called when a player's microphone has been muted or unmuted. Receives the channel, the player, whether the microphone is muted, and whether the player's
    /// voice is muted on this device.
    /// </summary>
    public Action<string, string, bool, bool>? OnVoiceChannelUserMuted;

    public VoiceChannelType SelectedVoiceChannelType => channelDetails.channelType ?? VoiceChannelType.ALL;

    /// <summary>
    /// The current voice settings: those of the room, whether microphone and speaker are on when the player joins a channel, and whether the remote settings
    /// allow voice chat.
    /// </summary>
    VoiceChatSettings audioDetails =>
        new(GetVoiceChatSettingsConfig(gameManager.GetVoiceChat()), mAudioSetting, GameSettingsManager.ConfigDetails.EnableAudioChat);

    static VoiceChatSDKManager Sdk => VoiceChatSDKManager.GetInstance();

    static bool MicMuteStatus { get => LocalStorage.Instance.GetBool(MIC_MUTE_KEY); set => LocalStorage.Instance.SetBool(MIC_MUTE_KEY, value); }
    static bool SpeakerMuteStatus { get => LocalStorage.Instance.GetBool(SPEAKER_MUTE_KEY); set => LocalStorage.Instance.SetBool(SPEAKER_MUTE_KEY, value); }

    public static VoiceChatManager? GetInstance() => sInstance.Value;

    public static void Init(GameManager gameManager)
    {
        if (sInstance.Value?.gameManager != gameManager) sInstance.Value = new VoiceChatManager(gameManager);
    }

    /// <summary>Sets the id of the local player.</summary>
    public static void SetPlayerId(string playerId) => Sdk.SetPlayerId(playerId);

    public SubState GetGameState() => gameState;
    public VoiceChatChannelDetails GetVoiceChatChannelDetails() => channelDetails;
    public string GetPlayerId() => channelDetails.playerId ?? "";
    public string GetVoiceChatChannelId() => channelDetails.ChannelId;
    public IVoiceChannelParticipant? GetParticipant(string playerId) => Sdk.GetParticipant(GetVoiceChatChannelId(), playerId);
    public bool IsMicMuted() => Sdk.IsMicMuted();
    public bool IsSpeakerMuted() => Sdk.IsSpeakerMuted();
    bool IsMicAndSpeakerMuted() => IsMicMuted() && IsSpeakerMuted();

    public VoiceChatSettings GetVoiceChatAudioDetails() => audioDetails;

    public static VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(int chatSettingType) =>
        VoiceChatSettingsConfigManager.GetInstance().GetVoiceChatSettingsConfig(chatSettingType);

    /// <param name="shouldUmuteAudioButtons">True to turn on microphone and speaker, unless the player has muted them in this room.</param>
    public void SetupVoiceChat(VoiceChatChannelDetails chatChannelDetails, bool shouldUmuteAudioButtons, bool raiseEvent)
    {
        // Only the type of the channel counts. SetupVoiceChatChannel reads the rest from the room again.
        channelDetails = chatChannelDetails;
        if (shouldUmuteAudioButtons) mAudioSetting = new(enableMic: true, enableSpeaker: true, allowUnmute: true);
        else SaveAudioSetting();
        SetupVoiceChatChannel(raiseEvent);
    }

    /// <summary>Does the same as <see cref="LeaveAllVoiceChannels"/>.</summary>
    public void StopVoiceChat() => LeaveAllVoiceChannels();

    public void LeaveAllVoiceChannels()
    {
        Sdk.LeaveAllVoiceChannels(mAudioSetting);
        ResetState();
    }

    public void OnAppPauseChanged(bool pause)
    {
        // A payment window pauses the game, too, but the player hasn't left.
        if (PurchaseManager.IsInappInProgress) return;
        SaveAudioSetting();
        bool canRejoin = this.CheckIfCanJoinVoiceChat(channelDetails.isRoomPublic) && gameManager.SFS.IsConnectedToGameRoom()
            && this.HasEnoughPlayersForVoiceChat;
        if (pause) LeaveVoiceChat(allowRejoin: canRejoin);
        else if (canRejoin) SetupVoiceChatChannel(raiseEvent: true);
    }

    public void MuteMic(bool isMuted) => Sdk.MuteMic(isMuted, forceMute: false);
    public void MuteSpeaker(bool isMuted) => Sdk.SetSpeakerMutedForOthersExceptMe(isMuted, forceMute: false);

    /// <summary>Silences a single player of the channel on this device, or lets them be heard again.</summary>
    public void MuteSpeaker(string participantId, bool mute) => Sdk.MuteSpeaker(GetVoiceChatChannelId(), participantId, mute);

    public void SaveGlobalMicMutedSetting(bool isMuted, bool didMuteManually)
    {
        playerCustomSetting = playerCustomSetting with { micSetting = new(isMuted, didSetManually: isMuted && didMuteManually) };
        MicMuteStatus = isMuted;
    }

    public void SaveGlobalSpeakerMutedSetting(bool isMuted, bool didMuteManually)
    {
        playerCustomSetting = playerCustomSetting with { speakerSetting = new(isMuted, didSetManually: isMuted && didMuteManually) };
        SpeakerMuteStatus = isMuted;
    }

    /// <summary>Keeps the stored choices, but counts them as made in an earlier room, so that rules may override them.</summary>
    public void ResetPlayerMuteSetting()
    {
        var mic = new MuteSetting(MicMuteStatus, didSetManually: false);
        var speaker = new MuteSetting(SpeakerMuteStatus, didSetManually: false);
        playerCustomSetting = new(mic, speaker);
    }

    public void Dispose()
    {
        LeaveAllVoiceChannels();
        gameManager.RaiseEvent -= ListenToEvents;
        mEntering.Dispose();
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        Scenes.Loaded -= OnSceneLoaded;
        QZ_GameEventHandler.Instance().OnPlayerDead -= OnPlayerDead;
        QZ_GameEventHandler.Instance().OnGameStateChanged -= OnGameStateChanged;
        GameActionManager.UIActions.OnReadyToShowTutorial -= OnScreenShown;
        Sdk.OnAudioChannelUserJoined -= OnAudioChannelUserJoined;
        Sdk.OnAudioChannelUserLeft -= OnAudioChannelUserLeft;
        Sdk.OnAudioChannelUserMuted -= OnAudioChannelUserMuted;
        Sdk.OnAudioCallAudioEnergyChanged -= OnAudioCallAudioEnergyChanged;
        Sdk.OnAudioChannelSpeakerMuted -= OnAudioChannelSpeakerMuted;
        Sdk.OnAudioSDKError -= OnAudioSDKError;
    }

    /// <summary>Joins, keeps or leaves the voice channel, as room and rules require now.</summary>
    void SetupVoiceChatChannel(bool raiseEvent)
    {
        voiceChatSettingType = gameManager.GetVoiceChat();
        // Needed even if the type stays the same: a match may have other squads than the one before.
        channelDetails = gameManager.GetVoiceChannelDetails(SelectedVoiceChannelType);
        string channel = channelDetails.ChannelId;
        bool mayJoin = this.CheckIfCanJoinVoiceChat(channelDetails.isRoomPublic);
        bool canBeInChannel = channel.Length > 0 && mayJoin && this.CanConnectToAudioChannel() && this.HasEnoughPlayersForVoiceChat;
        if (!canBeInChannel) LeaveVoiceChat(allowRejoin: false);
        else if (Sdk.IsAlreadyInAudioChannel(channel) && !Sdk.IsLeaving) ApplyMute(force: false);
        else JoinVoiceChannel(channel, mAudioSetting);
        if (raiseEvent) OnVoiceChatStateChange?.Invoke(GetVoiceChatAudioDetails(), mayJoin);
    }

    static void JoinVoiceChannel(string channelId, VoiceCallSetting voiceCallAudioSetting) =>
        Sdk.SwitchChannel(VLSDKManager.PlayerId, VLSDKManager.PlayerDisplayName, voiceCallAudioSetting, channelId);

    void LeaveVoiceChat(bool allowRejoin) => Sdk.LeaveVoiceChannel(mAudioSetting, allowRejoin);

    void ResetState()
    {
        gameState = SubState.None;
        // Rules of the room may have muted the player. From now on, only the player's stored choices count.
        Sdk.SetSpeakerMutedForOthersExceptMe(SpeakerMuteStatus, forceMute: true);
        Sdk.MuteMic(MicMuteStatus, forceMute: true);
        ResetChannelDetails();
        ResetPlayerMuteSetting();
        OnVoiceChatEnded?.Invoke();
    }

    void ResetChannelDetails() => channelDetails = default;

    /// <summary>Sets microphone and speaker for the next join as the player has chosen them.</summary>
    void SaveAudioSetting() => mAudioSetting = new(enableMic: !MicMuteStatus, enableSpeaker: !SpeakerMuteStatus);

    /// <summary>Mutes or unmutes microphone and speaker, by the rules and the player's choice.</summary>
    void ApplyMute(bool force)
    {
        bool isMicMuted = !this.CheckIfCanTalk(this.IsAlive, this.IsSpectator) || IsMutedByChoice(playerCustomSetting.micSetting, isMic: true);
        Sdk.MuteMic(isMicMuted, force);
        bool isSpeakerMuted = !this.CheckIfCanListen(this.IsAlive) || IsMutedByChoice(playerCustomSetting.speakerSetting, isMic: false);
        Sdk.SetSpeakerMutedForOthersExceptMe(isSpeakerMuted, force);
    }

    /// <summary>Whether the player's choice to mute counts. Rules may override a choice from earlier rooms, but not from this one.</summary>
    bool IsMutedByChoice(MuteSetting choice, bool isMic)
    {
        if (!choice.isMuted) return false;
        if (choice.didSetManually) return true;
        bool isOverridden = mAudioSetting.allowUnmute || this.CheckIfCanForceUnmute(isMic, this.IsAlive);
        return !isOverridden;
    }

    void ListenToEvents(string name, CoreEvent? srvEvent)
    {
        switch (srvEvent)
        {
            case PlayerJoinedEvent or PlayerLeftEvent: OnPlayersChanged(); break;
            case GameSettingsUpdatedEvent:
                bool isChanged = channelDetails.isRoomPublic != gameManager.IsPublic() || voiceChatSettingType != gameManager.GetVoiceChat();
                if (isChanged) SetupVoiceChatChannel(raiseEvent: true);
                break;
            case DisconnectedEvent:
                LeaveVoiceChat(allowRejoin: false);
                ResetChannelDetails();
                OnVoiceChatEnded?.Invoke();
                break;
        }
    }

    /// <summary>Sets up the voice chat: in a lobby with all players, in a match in the mode's default channel.</summary>
    void EnterRoom()
    {
        VoiceChannelType channel = IsInLobby ? VoiceChannelType.ALL : gameManager.GetDefaultVoiceChannelType();
        SetupVoiceChat(gameManager.GetVoiceChannelDetails(channel), shouldUmuteAudioButtons: false, raiseEvent: true);
    }

    bool IsInLobby
    {
        get
        {
            bool isActorRoom = gameManager.GameData.Game is null;
            return isActorRoom ? Util.GetGameStatus()?.CurrentStatus != Statuses.IN_PROGRESS : gameManager.GameData.IsGameInLobby(isRejoin: false);
        }
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) OnPlayersChanged();
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) OnPlayersChanged();
    }

    void OnPlayersChanged()
    {
        SetupVoiceChatChannel(raiseEvent: true);
        OnVoiceChannelPlayerListUpdate?.Invoke(gameManager.GetPlayersInVoiceChannel());
    }

    void OnGameStateChanged(SubState state)
    {
        bool wasBeforeMatch = gameState is SubState.None or SubState.Lobby;
        bool isMatchStart = wasBeforeMatch && state != SubState.Lobby;
        gameState = state;
        if (!gameManager.HasRoom()) return;
        if (state == SubState.Lobby || isMatchStart) EnterRoom();
        else SetupVoiceChatChannel(raiseEvent: true);
    }

    void OnPlayerDead(DeadReason deathReason) => SetupVoiceChatChannel(raiseEvent: true);

    void OnSceneLoaded(string scene)
    {
        if (scene == kMainMenuSceneName) StopVoiceChat();
    }

    /// <summary>Stops the voice chat on the home screen, unless a link has already led the player into a room.</summary>
    void OnScreenShown(string screenId)
    {
        if (screenId == kHomeScreen && !gameManager.SFS.IsConnectedToGameRoom()) StopVoiceChat();
    }

    void OnAudioChannelUserJoined(string channelId, IVoiceChannelParticipant participant)
    {
        if (Sdk.CheckIsMe(participant.GetPlayerId())) ApplyMute(force: true);
        UpdateCompany();
        OnVoiceChannelUserJoined?.Invoke(channelId, participant);
    }

    void OnAudioChannelUserLeft(string channelId, string participantId)
    {
        UpdateCompany();
        OnVoiceChannelUserLeft?.Invoke(channelId, participantId);
    }

    /// <summary>
    /// Reports when the player gets or loses company in the voice channel. A player with microphone and speaker muted counts as alone, so that the game's
    /// sounds aren't lowered.
    /// </summary>
    void UpdateCompany()
    {
        bool hasCompany = Sdk.CurrentVoiceChannel?.GetParticipants().Count() > 1 && !IsMicAndSpeakerMuted();
        if (hasCompany == mHasCompany) return;
        mHasCompany = hasCompany;
        if (hasCompany)
        {
            QZ_GameEventHandler.Instance().TriggerOnVoiceChatJoined();
            OnVoiceChatJoined?.Invoke();
        }
        else QZ_GameEventHandler.Instance().TriggerOnVoiceChatLeft();
    }

    void OnAudioChannelUserMuted(string channelId, string playerId, bool isMuted, bool isLocalMuted)
    {
        if (Sdk.CheckIsMe(playerId))
        {
            UpdateCompany();
            OnMicMuteStateChanged?.Invoke(isMuted);
        }
        OnVoiceChannelUserMuted?.Invoke(channelId, playerId, isMuted, isLocalMuted);
    }

    void OnAudioCallAudioEnergyChanged(string channelId, string playerId, float audioEnergy)
    {
        bool isPlayingHideAndSeek = MatchTraits.Current.Hunters == HunterKind.Seekers && gameState == SubState.InGame;
        if (!Sdk.CheckIsMe(playerId) && !isPlayingHideAndSeek) OnSpeechAudioEnergyChangedForOthers?.Invoke(audioEnergy);
        OnVoiceChannelAudioEnergyChanged?.Invoke(channelId, playerId, audioEnergy);
    }

    void OnAudioSDKError(string message) => OnVoiceChatTroubled?.Invoke(message);

    void OnAudioChannelSpeakerMuted(bool isMuted)
    {
        UpdateCompany();
        OnSpeakerMuteStateChanged?.Invoke(isMuted);
    }
}
