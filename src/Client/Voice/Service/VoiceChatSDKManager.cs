using Client;

namespace VelMora.Voice;

/// <summary>Controls the voice client for the game, and keeps track of the participants in the player's channel.</summary>
public sealed class VoiceChatSDKManager : IDisposable
{
    static readonly PlayerOwned<VoiceChatSDKManager> sInstance = new(() => new VoiceChatSDKManager());

    readonly RelayVoiceClient audioSdk = new();
    readonly VoiceChannelManager voiceChannelManager = new();
    readonly Node mNode = new(nameof(VoiceChatSDKManager)) { Lasts = true };

    /// <summary>Players who are silenced on this device. They stay silenced when they rejoin, and in other channels.</summary>
    readonly HashSet<string> mSilenced = [];
    VoiceChannelDetails? currentVoiceChannel;

    /// <summary>Channel to join as soon as the player has left the current one; empty if there is none.</summary>
    string switchedChannelId = "";

    /// <summary>Channel that the player has asked to join, until the voice client reports whether that has worked; empty if there is none.</summary>
    string requestedChannelId = "";
    string currPlayerId = "", currDisplayName = "";
    VoiceCallSetting currCallSetting;

    VoiceChatSDKManager()
    {
        audioSdk.OnUserJoinedCall += OnUserJoinedCall;
        audioSdk.OnUserLeftCall += OnUserLeftChannel;
        audioSdk.OnSpeechDetected += OnSpeechDetected;
        audioSdk.OnChannelError += OnChannelError;
        audioSdk.OnAudioSDKEnableStatusChanged += OnAudioSDKEnableStatusChanged;
        audioSdk.OnUserMuted += OnUserMuted;
        audioSdk.OnSpeakerMuted += OnSpeakerMuted;
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
        mNode.Add<VoiceService>().Client = audioSdk;
    }

    public void Dispose()
    {
        GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;
        audioSdk.Dispose();
        mNode.Destroy();
    }

    /// <summary>Called with channel, player and the energy of their speech.</summary>
    public event Action<string, string, float>? OnAudioCallAudioEnergyChanged;

    /// <summary>Called when the remote settings have switched the voice chat on or off.</summary>
    public event Action<bool>? OnAudioSDKEnabled;
    public event Action<string>? OnAudioSDKError;

    /// <summary>Called for each player who joins the channel. When the local player joins, it is also called for those who are already there.</summary>
    public event Action<string, IVoiceChannelParticipant>? OnAudioChannelUserJoined;

    /// <summary>Called with channel and player when a player has left the channel.</summary>
    public event Action<string, string>? OnAudioChannelUserLeft;

    /// <summary>
    /// Called when a player's microphone has been muted or unmuted. Receives the channel, the player, whether the microphone is muted, and whether the player's
    /// voice is muted on this device.
    /// </summary>
    public event Action<string, string, bool, bool>? OnAudioChannelUserMuted;
    public event Action<bool>? OnAudioChannelSpeakerMuted;

    public static VoiceChatSDKManager GetInstance() => sInstance.Value;

    public VoiceChannelDetails? CurrentVoiceChannel => currentVoiceChannel;
    public bool CheckIsMe(string playerId) => playerId == currPlayerId;
    public bool IsMicMuted() => audioSdk.GetIsMicMuted();
    public bool IsSpeakerMuted() => audioSdk.GetIsSpeakerMuted();
    public bool IsLeaving => audioSdk.GetLeaveChannelStatus();
    public string GetCurrentChannelId() => audioSdk.GetChannelId();
    public bool IsInVoiceChat() => audioSdk.CheckIfAlreadyInAudioChannel() || currentVoiceChannel != null;
    public bool IsAlreadyInAudioChannel(string channelId) => channelId.Length > 0 && currentVoiceChannel?.GetChannelId() == channelId;
    public IVoiceChannelParticipant? GetParticipant(string channelId, string playerId) => voiceChannelManager.GetParticipant(channelId, playerId);

    public void SetPlayerId(string playerId)
    {
        if (playerId.Length > 0) currPlayerId = playerId;
    }

    public void SetUpVoiceChat(string gameId, string playerId, string displayName)
    {
        var remote = GameSettingsManager.ConfigDetails;
        // Null leaves the choice to the voice client.
        bool? followsSoundVolume = remote.EnableExternalRenderForVoice ? true : null;
        var options = new Dictionary<string, int>
        {
            [RelayVoiceClient.kScenario] = remote.AudioScenarioOption,
            [RelayVoiceClient.kProfile] = remote.AudioProfileOption,
        };
        var audioSetting = new AudioSDKSetting(remote.EnableAEC, remote.EnableSpeakerOnJoin, followsSoundVolume, options);
        audioSdk.CheckAndEnableAudioChat(remote.EnableAudioChat, gameId, playerId, displayName, audioSetting);
    }

    public void JoinVoiceChannel(string playerId, string playerName, string channelId, VoiceCallSetting audioSetting)
    {
        if (requestedChannelId == channelId) return;
        SetPlayerId(playerId);
        currDisplayName = playerName;
        requestedChannelId = channelId;
        currCallSetting = audioSetting;
        // The player may have signed in before this manager existed.
        if (!audioSdk.IsClientInitialized) SetUpVoiceChat(VLConstants.ClientGameId, playerId, playerName);
        bool isEnabled = GameSettingsManager.ConfigDetails.EnableAudioChat;
        // The client already has its audio settings from SetUpVoiceChat.
        audioSdk.JoinVoiceChannel(VLConstants.ClientGameId, playerId, playerName, isEnabled, channelId,
            callSetting: audioSetting, audioSetting: null, joinCallback: _ => ForgetRequest());

        void ForgetRequest()
        {
            if (requestedChannelId == channelId) requestedChannelId = "";
        }
    }

    /// <summary>Changes the channel. The new one is joined as soon as the player has left the current one.</summary>
    public void SwitchChannel(string playerId, string displayName, VoiceCallSetting voiceCallSetting, string newChannelId)
    {
        if (!IsLeaving)
        {
            if (!IsInVoiceChat() || newChannelId == GetCurrentChannelId())
            {
                JoinVoiceChannel(playerId, displayName, newChannelId, voiceCallSetting);
                return;
            }
            LeaveVoiceChannel(voiceCallSetting, allowRejoin: false);
        }
        // OnUserLeftChannel joins the new channel. Its id is stored only now, since LeaveVoiceChannel clears switchedChannelId.
        currDisplayName = displayName;
        switchedChannelId = newChannelId;
        currCallSetting = voiceCallSetting;
    }

    public void LeaveVoiceChannel(VoiceCallSetting voiceCallSetting, bool allowRejoin)
    {
        switchedChannelId = "";
        requestedChannelId = "";
        audioSdk.LeaveChannel(voiceCallSetting, allowRejoin);
    }

    public void LeaveAllVoiceChannels(VoiceCallSetting? audioSetting = null)
    {
        switchedChannelId = "";
        requestedChannelId = "";
        audioSdk.LeaveAllVoiceChannels(audioSetting);
    }

    public void MuteMic(bool mute, bool forceMute) => MuteMic(GetCurrentChannelId(), currPlayerId, mute, forceMute);

    /// <summary>Mutes or unmutes a player: the microphone of the local player, or the voice of another player on this device.</summary>
    public void MuteMic(string channelId, string participantId, bool mute, bool forceMute)
    {
        var channel = voiceChannelManager.GetChannelDetails(channelId);
        channel?.SetMicMutedForParticipant(participantId, mute);
        // A player who isn't in the channel is silenced in any case.
        bool isOutsideChannel = channel?.ContainsParticipant(participantId) == false;
        if (!CheckIsMe(participantId)) audioSdk.MuteUser(participantId, mute || isOutsideChannel);
        else if (mute != IsMicMuted() || forceMute) audioSdk.MuteSelf(mute);
    }

    /// <summary>Silences a player of the channel on this device, or lets them be heard again. Players outside the channel can't be silenced.</summary>
    public void MuteSpeaker(string channelId, string participantId, bool mute)
    {
        // Comes before the check below, since a player may be unblocked while they aren't in the channel.
        if (!mute) mSilenced.Remove(participantId);
        if (GetParticipant(channelId, participantId) is not { } participant) return;
        if (mute) mSilenced.Add(participantId);
        audioSdk.MuteUser(participantId, mute);
        participant.SetSpeakerMuted(mute || IsSpeakerMuted());
    }

    public void SetSpeakerMutedForOthersExceptMe(bool mute, bool forceMute)
    {
        audioSdk.MuteOthers(mute, forceMute);
        MarkSilenced(mute);
    }

    /// <summary>Marks the players who can't be heard on this device: all others, or only those who are silenced.</summary>
    void MarkSilenced(bool isEverybody)
    {
        currentVoiceChannel?.SetSpeakerMutedForOthersExceptPlayer(currPlayerId, isEverybody);
        foreach (string id in mSilenced) currentVoiceChannel?.SetSpeakerMutedForParticipant(id, isMuted: true);
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester)
    {
        SetPlayerId(playerId);
        currDisplayName = playerName;
        SetUpVoiceChat(VLConstants.ClientGameId, playerId, playerName);
    }

    void OnAudioSDKEnableStatusChanged(bool status) => OnAudioSDKEnabled?.Invoke(status);

    void OnUserJoinedCall(string channelId, IVoiceChannelParticipant participant)
    {
        string playerId = participant.GetPlayerId();
        bool isMe = CheckIsMe(playerId);
        if (!isMe && !IsAlreadyInAudioChannel(channelId)) return;
        // Clears the old list. When the local player joins a channel, all its participants are reported again.
        if (isMe) voiceChannelManager.RemoveChannel(channelId);
        if (VLSDKManager.Instance.IsUserBlocked(playerId)) mSilenced.Add(playerId);
        bool isSilenced = mSilenced.Contains(playerId);
        if (isSilenced) audioSdk.MuteUser(playerId, isOtherMuted: true);
        if (isSilenced || IsSpeakerMuted()) participant.SetSpeakerMuted(true);
        voiceChannelManager.AddParticipantToRoster(channelId, participant);
        if (isMe) currentVoiceChannel = voiceChannelManager.GetChannelDetails(channelId);
        OnAudioChannelUserJoined?.Invoke(channelId, participant);
    }

    void OnUserLeftChannel(string channelId, string playerId)
    {
        if (!IsAlreadyInAudioChannel(channelId)) return;
        voiceChannelManager.RemoveParticipantFromRoster(channelId, playerId);
        if (CheckIsMe(playerId))
        {
            currentVoiceChannel = null;
            voiceChannelManager.RemoveChannel(channelId);
            string next = switchedChannelId;
            switchedChannelId = "";
            if (next.Length > 0) JoinVoiceChannel(playerId, currDisplayName, next, currCallSetting);
        }
        OnAudioChannelUserLeft?.Invoke(channelId, playerId);
    }

    void OnSpeechDetected(string channelId, string playerId, float volume)
    {
        if (IsAlreadyInAudioChannel(channelId)) OnAudioCallAudioEnergyChanged?.Invoke(channelId, playerId, volume);
    }

    void OnChannelError(string channelId, string errDesc)
    {
        if (IsAlreadyInAudioChannel(channelId)) OnAudioSDKError?.Invoke(errDesc);
    }

    void OnUserMuted(string channelId, string playerId, bool isMuted)
    {
        if (!IsAlreadyInAudioChannel(channelId)) return;
        currentVoiceChannel!.SetMicMutedForParticipant(playerId, isMuted);
        OnAudioChannelUserMuted?.Invoke(channelId, playerId, isMuted, GetParticipant(channelId, playerId)?.IsSpeakerMuted() ?? false);
    }

    void OnSpeakerMuted(bool isMuted)
    {
        MarkSilenced(isMuted);
        OnAudioChannelSpeakerMuted?.Invoke(isMuted);
    }
}
