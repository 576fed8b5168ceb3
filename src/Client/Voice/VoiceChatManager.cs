using Client;
using Protocol.Rooms;
using Tarsel.Core;
using VelMora.Voice;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.VoiceChat;

/// <summary>Keeps the voice chat in step with the game: which channel the player is in, and whether he may talk and listen there.</summary>
public sealed class VoiceChatManager : IDisposable
{
    const string MIC_MUTE_KEY = "mic_mute", SPEAKER_MUTE_KEY = "spk_mute", kHome = "home";

    static readonly PlayerOwned<VoiceChatManager?> sInstance = new(() => null);

    readonly GameManager gameManager;
    readonly GameEnteredEventListener mEntering;
    VoiceChatSettings audioDetails = new(null, new(true, true), false);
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

    /// <summary>What now holds in this room, and whether the player may join.</summary>
    public Action<VoiceChatSettings, bool>? OnVoiceChatStateChange;
    public Action<List<IPlayer>?>? OnVoiceChannelPlayerListUpdate;
    public Action? OnVoiceChatEnded;

    /// <summary>There is somebody to talk to.</summary>
    public Action? OnVoiceChatJoined;

    /// <summary>What the player should be told.</summary>
    public Action<string>? OnVoiceChatTroubled;
    public Action<bool>? OnMicMuteStateChanged;
    public Action<bool>? OnSpeakerMuteStateChanged;
    public Action<float>? OnSpeechAudioEnergyChangedForOthers;

    /// <summary>Channel, player, how loud he speaks.</summary>
    public Action<string, string, float>? OnVoiceChannelAudioEnergyChanged;
    public Action<string, IVoiceChannelParticipant>? OnVoiceChannelUserJoined;
    public Action<string, string>? OnVoiceChannelUserLeft;

    /// <summary>Channel, player, his microphone is off, he is silenced here.</summary>
    public Action<string, string, bool, bool>? OnVoiceChannelUserMuted;

    public VoiceChannelType SelectedVoiceChannelType => channelDetails.channelType ?? VoiceChannelType.ALL;

    static VoiceChatSDKManager Sdk => VoiceChatSDKManager.GetInstance();

    static bool MicMuteStatus { get => LocalStorage.Instance.GetBool(MIC_MUTE_KEY); set => LocalStorage.Instance.SetBool(MIC_MUTE_KEY, value); }
    static bool SpeakerMuteStatus { get => LocalStorage.Instance.GetBool(SPEAKER_MUTE_KEY); set => LocalStorage.Instance.SetBool(SPEAKER_MUTE_KEY, value); }

    public static VoiceChatManager? GetInstance() => sInstance.Value;

    public static void Init(GameManager gameManager)
    {
        if (sInstance.Value?.gameManager != gameManager) sInstance.Value = new VoiceChatManager(gameManager);
    }

    /// <summary>The voice service must know whom it signs in.</summary>
    public static void SetPlayerId(string playerId) => Sdk.SetPlayerId(playerId);

    public SubState GetGameState() => gameState;
    public VoiceChatChannelDetails GetVoiceChatChannelDetails() => channelDetails;
    public string GetPlayerId() => channelDetails.playerId ?? "";
    public string GetVoiceChatChannelId() => channelDetails.ChannelId;
    public IVoiceChannelParticipant? GetParticipant(string playerId) => Sdk.GetParticipant(GetVoiceChatChannelId(), playerId);
    public bool IsMicMuted() => Sdk.IsMicMuted();
    public bool IsSpeakerMuted() => Sdk.IsSpeakerMuted();
    bool IsMicAndSpeakerMuted() => IsMicMuted() && IsSpeakerMuted();

    /// <summary>As the room and the remote settings stand now.</summary>
    public VoiceChatSettings GetVoiceChatAudioDetails() => audioDetails = audioDetails with
    {
        voiceChatSettingConfig = GetVoiceChatSettingsConfig(gameManager.GetVoiceChat()),
        isVoiceChatAllowed = GameSettingsManager.ConfigDetails.EnableAudioChat,
    };

    public static VoiceChatSettingsConfig? GetVoiceChatSettingsConfig(int chatSettingType) =>
        VoiceChatSettingsConfigManager.GetInstance().GetVoiceChatSettingsConfig(chatSettingType);

    /// <param name="shouldUmuteAudioButtons">Opens microphone and loudspeaker, unless the player closes them himself.</param>
    public void SetupVoiceChat(VoiceChatChannelDetails chatChannelDetails, bool shouldUmuteAudioButtons, bool raiseEvent)
    {
        channelDetails = chatChannelDetails;
        if (shouldUmuteAudioButtons) audioDetails = audioDetails with { audioSetting = new(true, true, true) };
        else SaveAudioSetting();
        SetupVoiceChatChannel(raiseEvent);
    }

    /// <summary>At home, and when the voice buttons go away.</summary>
    public void StopVoiceChat()
    {
        Sdk.LeaveAllVoiceChannels(audioDetails.audioSetting);
        ResetState();
    }

    /// <summary>Nothing of the call is kept.</summary>
    public void LeaveAllVoiceChannels()
    {
        Sdk.LeaveAllVoiceChannels();
        ResetState();
    }

    public void OnAppPauseChanged(bool pause)
    {
        if (PurchaseManager.IsInappInProgress) return;
        SaveAudioSetting();
        bool mayBeThere = this.CheckIfCanJoinVoiceChat(channelDetails.isRoomPublic) && gameManager.SFS.IsConnectedToGameRoom()
            && this.HasEnoughPlayersForVoiceChat;
        if (pause) LeaveVoiceChat(allowRejoin: mayBeThere);
        else if (mayBeThere) SetupVoiceChatChannel(true);
    }

    public void MuteMic(bool isMuted) => Sdk.MuteMic(isMuted, false);
    public void MuteSpeaker(bool isMuted) => Sdk.SetSpeakerMutedForOthersExceptMe(isMuted, false);

    /// <summary>Silences one player, for this one only.</summary>
    public void MuteSpeaker(string participantId, bool mute) => Sdk.MuteSpeaker(GetVoiceChatChannelId(), participantId, mute);

    public void SaveGlobalMicMutedSetting(bool isMuted, bool didMuteManually)
    {
        playerCustomSetting = playerCustomSetting with { micSetting = new(isMuted, isMuted && didMuteManually) };
        MicMuteStatus = isMuted;
    }

    public void SaveGlobalSpeakerMutedSetting(bool isMuted, bool didMuteManually)
    {
        playerCustomSetting = playerCustomSetting with { speakerSetting = new(isMuted, isMuted && didMuteManually) };
        SpeakerMuteStatus = isMuted;
    }

    /// <summary>In the next room only what he chose for good counts.</summary>
    public void ResetPlayerMuteSetting() => playerCustomSetting = new(new(MicMuteStatus, false), new(SpeakerMuteStatus, false));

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

    /// <summary>Joins, stays or leaves, as everything stands now.</summary>
    void SetupVoiceChatChannel(bool raiseEvent)
    {
        voiceChatSettingType = gameManager.GetVoiceChat();
        // A match deals out the squads anew.
        channelDetails = gameManager.GetVoiceChannelDetails(SelectedVoiceChannelType);
        string channel = channelDetails.ChannelId;
        bool mayJoin = this.CheckIfCanJoinVoiceChat(channelDetails.isRoomPublic);
        if (channel.Length == 0 || !mayJoin || !this.CanConnectToAudioChannel() || !this.HasEnoughPlayersForVoiceChat)
            LeaveVoiceChat(allowRejoin: false);
        else if (Sdk.IsAlreadyInAudioChannel(channel) && !Sdk.IsLeaving) ApplyMute(false);
        else JoinVoiceChannel(channel, audioDetails.audioSetting);
        if (raiseEvent) OnVoiceChatStateChange?.Invoke(GetVoiceChatAudioDetails(), mayJoin);
    }

    static void JoinVoiceChannel(string channelId, VoiceCallSetting voiceCallAudioSetting) =>
        Sdk.SwitchChannel(VLSDKManager.PlayerId, VLSDKManager.PlayerDisplayName, voiceCallAudioSetting, channelId);

    void LeaveVoiceChat(bool allowRejoin) => Sdk.LeaveVoiceChannel(audioDetails.audioSetting, allowRejoin);

    void ResetState()
    {
        gameState = SubState.None;
        Sdk.SetSpeakerMutedForOthersExceptMe(SpeakerMuteStatus, true);
        Sdk.MuteMic(MicMuteStatus, true);
        ResetChannelDetails();
        ResetPlayerMuteSetting();
        OnVoiceChatEnded?.Invoke();
    }

    void ResetChannelDetails() => channelDetails = default;

    void SaveAudioSetting() => audioDetails = audioDetails with { audioSetting = new(!MicMuteStatus, !SpeakerMuteStatus) };

    /// <summary>What the player chose holds again as soon as the rules let him.</summary>
    void ApplyMute(bool force)
    {
        Sdk.MuteMic(!this.CheckIfCanTalk(this.IsAlive, this.IsSpectator) || IsMutedByChoice(playerCustomSetting.micSetting, true), force);
        Sdk.SetSpeakerMutedForOthersExceptMe(!this.CheckIfCanListen(this.IsAlive) || IsMutedByChoice(playerCustomSetting.speakerSetting, false), force);
    }

    /// <summary>Rules may open what he muted in earlier rooms, never what he has muted in this one.</summary>
    bool IsMutedByChoice(MuteSetting choice, bool isMic) =>
        choice.isMuted && (choice.didSetManually || !(audioDetails.audioSetting.allowUnmute || this.CheckIfCanForceUnmute(isMic, this.IsAlive)));

    void ListenToEvents(string sender, CoreEvent? srvEvent)
    {
        switch (srvEvent)
        {
            case PlayerJoinedEvent or PlayerLeftEvent: OnPeopleChanged(); break;
            case GameSettingsUpdatedEvent when channelDetails.isRoomPublic != gameManager.IsPublic() || voiceChatSettingType != gameManager.GetVoiceChat():
                SetupVoiceChatChannel(true);
                break;
            case DisconnectedEvent:
                LeaveVoiceChat(allowRejoin: false);
                ResetChannelDetails();
                OnVoiceChatEnded?.Invoke();
                break;
        }
    }

    /// <summary>In a lobby everybody talks to everybody; a match begins with what its mode prefers, also for who comes back to it.</summary>
    void EnterRoom() =>
        SetupVoiceChat(gameManager.GetVoiceChannelDetails(IsWaiting ? VoiceChannelType.ALL : gameManager.GetDefaultVoiceChannelType()), false, true);

    bool IsWaiting => gameManager.GameData.Game is null
        ? Util.GetGameStatus()?.CurrentStatus != Statuses.IN_PROGRESS
        : gameManager.GameData.IsGameInLobby(false);

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.PLAYER) OnPeopleChanged();
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) OnPeopleChanged();
    }

    void OnPeopleChanged()
    {
        SetupVoiceChatChannel(true);
        OnVoiceChannelPlayerListUpdate?.Invoke(gameManager.GetPlayersInVoiceChannel());
    }

    void OnGameStateChanged(SubState state)
    {
        bool begins = gameState is SubState.None or SubState.Lobby && state != SubState.Lobby;
        gameState = state;
        if (!gameManager.HasRoom()) return;
        if (state == SubState.Lobby || begins) EnterRoom();
        else SetupVoiceChatChannel(true);
    }

    void OnPlayerDead(DeadReason deathReason) => SetupVoiceChatChannel(true);

    void OnSceneLoaded(string scene)
    {
        if (scene == kMainMenuSceneName) StopVoiceChat();
    }

    /// <summary>A link leads past home: by the time home tells of itself, the player may be in a room already.</summary>
    void OnScreenShown(string screenId)
    {
        if (screenId == kHome && !gameManager.SFS.IsConnectedToGameRoom()) StopVoiceChat();
    }

    void OnAudioChannelUserJoined(string channelId, IVoiceChannelParticipant participant)
    {
        if (Sdk.CheckIsMe(participant.GetPlayerId())) ApplyMute(true);
        LookForCompany();
        OnVoiceChannelUserJoined?.Invoke(channelId, participant);
    }

    void OnAudioChannelUserLeft(string channelId, string participantId)
    {
        LookForCompany();
        OnVoiceChannelUserLeft?.Invoke(channelId, participantId);
    }

    /// <summary>The game grows quiet for voices, not for an empty channel, nor for somebody who neither talks nor listens.</summary>
    void LookForCompany()
    {
        bool isThere = Sdk.CurrentVoiceChannel?.GetParticipants().Count() > 1 && !IsMicAndSpeakerMuted();
        if (isThere == mHasCompany) return;
        mHasCompany = isThere;
        if (isThere)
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
            LookForCompany();
            OnMicMuteStateChanged?.Invoke(isMuted);
        }
        OnVoiceChannelUserMuted?.Invoke(channelId, playerId, isMuted, isLocalMuted);
    }

    void OnAudioCallAudioEnergyChanged(string channelId, string playerId, float audioEnergy)
    {
        // Who hides must not be given away by his voice.
        bool isHiding = MatchTraits.Current.Hunters == HunterKind.Seekers && gameState == SubState.InGame;
        if (!Sdk.CheckIsMe(playerId) && !isHiding) OnSpeechAudioEnergyChangedForOthers?.Invoke(audioEnergy);
        OnVoiceChannelAudioEnergyChanged?.Invoke(channelId, playerId, audioEnergy);
    }

    void OnAudioSDKError(string message) => OnVoiceChatTroubled?.Invoke(message);

    void OnAudioChannelSpeakerMuted(bool isMuted)
    {
        LookForCompany();
        OnSpeakerMuteStateChanged?.Invoke(isMuted);
    }
}
