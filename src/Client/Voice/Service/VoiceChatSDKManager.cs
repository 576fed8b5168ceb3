using Client;

namespace VelMora.Voice;

/// <summary>Owns the voice client: turns the game's wishes into calls on it, and keeps who is in the player's channel.</summary>
public sealed class VoiceChatSDKManager
{
    readonly RelayVoiceClient audioSdk = new();
    readonly VoiceChannelManager voiceChannelManager = new();

    /// <summary>Whom the player does not want to hear, also when they come back and in the next channel.</summary>
    readonly HashSet<string> mSilenced = [];
    VoiceChannelDetails? currentVoiceChannel;
    string switchedChannelId = "", requestedChannelId = "", currPlayerId = "";
    VoiceCallSetting currCallSetting;

    VoiceChatSDKManager()
    {
        audioSdk.OnUserJoinedCall += OnUserJoinedCall;
        audioSdk.OnUserLeftCall += OnUserLeftChannel;
        audioSdk.OnSpeechDetected += OnSpeechDetected;
        audioSdk.OnChannelError += OnChannelError;
        audioSdk.OnUserMuted += OnUserMuted;
        audioSdk.OnSpeakerMuted += OnSpeakerMuted;
        new Node(nameof(VoiceChatSDKManager)) { Lasts = true }.Add<VoiceService>().Client = audioSdk;
    }

    public event Action<string, string, float>? OnAudioCallAudioEnergyChanged;
    public event Action<string>? OnAudioSDKError;

    /// <summary>Also the player himself.</summary>
    public event Action<string, IVoiceChannelParticipant>? OnAudioChannelUserJoined;
    public event Action<string, string>? OnAudioChannelUserLeft;

    /// <summary>Channel, player, his microphone is off, he is silenced here.</summary>
    public event Action<string, string, bool, bool>? OnAudioChannelUserMuted;
    public event Action<bool>? OnAudioChannelSpeakerMuted;

    static VoiceChatSDKManager? sInstance;

    public static VoiceChatSDKManager GetInstance() => sInstance ??= new VoiceChatSDKManager();

    public VoiceChannelDetails? CurrentVoiceChannel => currentVoiceChannel;
    public bool CheckIsMe(string playerId) => playerId == currPlayerId;
    public bool IsMicMuted() => audioSdk.IsMicMuted;
    public bool IsSpeakerMuted() => audioSdk.IsSpeakerMuted;
    public bool IsLeaving => audioSdk.IsLeaving;
    public bool IsInVoiceChat() => audioSdk.CheckIfAlreadyInAudioChannel() || currentVoiceChannel != null;
    public bool IsAlreadyInAudioChannel(string channelId) => channelId.Length > 0 && currentVoiceChannel?.GetChannelId() == channelId;
    public IVoiceChannelParticipant? GetParticipant(string channelId, string playerId) => voiceChannelManager.GetParticipant(channelId, playerId);

    public void JoinVoiceChannel(string playerId, string channelId, VoiceCallSetting audioSetting)
    {
        if (requestedChannelId == channelId) return;
        if (playerId != currPlayerId) mSilenced.Clear();
        (currPlayerId, requestedChannelId, currCallSetting) = (playerId, channelId, audioSetting);
        audioSdk.JoinVoiceChannel(playerId, GameSettingsManager.ConfigDetails.EnableAudioChat, channelId, audioSetting, _ =>
        {
            if (requestedChannelId == channelId) requestedChannelId = "";
        });
    }

    /// <summary>The new channel is joined as soon as the old one has been left.</summary>
    public void SwitchChannel(string playerId, VoiceCallSetting voiceCallSetting, string newChannelId)
    {
        if (!IsLeaving)
        {
            if (!IsInVoiceChat() || newChannelId == audioSdk.GetChannelId())
            {
                JoinVoiceChannel(playerId, newChannelId, voiceCallSetting);
                return;
            }
            LeaveVoiceChannel(allowRejoin: false);
        }
        (switchedChannelId, currCallSetting) = (newChannelId, voiceCallSetting);
    }

    public void LeaveVoiceChannel(bool allowRejoin)
    {
        switchedChannelId = requestedChannelId = "";
        audioSdk.LeaveChannel(allowRejoin);
    }

    public void LeaveAllVoiceChannels()
    {
        switchedChannelId = requestedChannelId = "";
        audioSdk.LeaveAllVoiceChannels();
    }

    public void MuteMic(bool mute, bool forceMute)
    {
        currentVoiceChannel?.GetParticipant(currPlayerId)?.SetMicMuted(mute);
        if (mute != audioSdk.IsMicMuted || forceMute) audioSdk.MuteSelf(mute);
    }

    /// <summary>While the speaker is muted nobody is let through.</summary>
    public void MuteSpeaker(string channelId, string participantId, bool mute)
    {
        if (GetParticipant(channelId, participantId) is not { } participant) return;
        if (mute) mSilenced.Add(participantId);
        else mSilenced.Remove(participantId);
        audioSdk.MuteUser(participantId, mute);
        participant.SetSpeakerMuted(mute || audioSdk.IsSpeakerMuted);
    }

    public void SetSpeakerMutedForOthersExceptMe(bool mute, bool forceMute)
    {
        audioSdk.MuteOthers(mute, forceMute);
        MarkSilenced(mute);
    }

    void MarkSilenced(bool isEverybody)
    {
        currentVoiceChannel?.SetSpeakerMutedForOthersExceptPlayer(currPlayerId, isEverybody);
        foreach (string id in mSilenced) currentVoiceChannel?.GetParticipant(id)?.SetSpeakerMuted(true);
    }

    void OnUserJoinedCall(string channelId, IVoiceChannelParticipant participant)
    {
        bool isMe = CheckIsMe(participant.GetPlayerId());
        if (!isMe && !IsAlreadyInAudioChannel(channelId)) return;
        // Whoever is there now is told anew.
        if (isMe) voiceChannelManager.RemoveChannel(channelId);
        bool isSilenced = mSilenced.Contains(participant.GetPlayerId());
        if (isSilenced) audioSdk.MuteUser(participant.GetPlayerId(), true);
        if (isSilenced || audioSdk.IsSpeakerMuted) participant.SetSpeakerMuted(true);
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
            if (next.Length > 0) JoinVoiceChannel(playerId, next, currCallSetting);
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
        IVoiceChannelParticipant? participant = currentVoiceChannel!.GetParticipant(playerId);
        participant?.SetMicMuted(isMuted);
        OnAudioChannelUserMuted?.Invoke(channelId, playerId, isMuted, participant?.IsSpeakerMuted() ?? false);
    }

    void OnSpeakerMuted(bool isMuted)
    {
        MarkSilenced(isMuted);
        OnAudioChannelSpeakerMuted?.Invoke(isMuted);
    }
}
