namespace VelMora.Voice;

/// <summary>
/// What the game asks of a voice service. Who carries the voices derives from this and reports back by the Trigger operations,
/// all on the main thread.
/// </summary>
public abstract class OstraVoiceChatClient
{
    string _playerId = "";
    Action? joinAction;
    bool isLeavingChannel, allowRejoin;

    public delegate void CallOnUserJoinedHandler(string channelId, IVoiceChannelParticipant userInfo);
    public delegate void CallOnUserLeftHandler(string channelId, string playerId);
    public delegate void CallOnVolumeIndicationHandler(string channelId, string playerId, float volume);
    public delegate void CallOnErrorHandler(string channelId, string errDesc);
    public delegate void CallOnUserMutedHandler(string channelId, string playerId, bool isMuted);
    public delegate void CallOnSpeakerMutedHandler(bool isMuted);

    /// <summary>Also the player himself, when he has joined or left.</summary>
    public event CallOnUserJoinedHandler? OnUserJoinedCall;
    public event CallOnUserLeftHandler? OnUserLeftCall;

    /// <summary>How loud somebody speaks, 0 to 1.</summary>
    public event CallOnVolumeIndicationHandler? OnSpeechDetected;
    public event CallOnErrorHandler? OnChannelError;
    public event CallOnUserMutedHandler? OnUserMuted;

    /// <summary>Only at a change, or when it was forced: whoever hears it may answer by setting the same again.</summary>
    public event CallOnSpeakerMutedHandler? OnSpeakerMuted;

    public bool IsMicMuted { get; private set; }
    public bool IsSpeakerMuted { get; private set; }
    protected string PlayerId => _playerId;

    /// <summary>The channel in which the player is, or none.</summary>
    public abstract string GetChannelId();

    /// <summary>Answers once, and reports the player and everybody who is there.</summary>
    protected abstract void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback);

    public bool CheckIfAlreadyInAudioChannel() => GetChannelId().Length > 0;

    public void JoinVoiceChannel(string playerId, bool supportsAudioChat, string channelId, VoiceCallSetting callSetting, Action<bool> joinCallback)
    {
        void Retry() => JoinVoiceChannel(playerId, supportsAudioChat, channelId, callSetting, joinCallback);
        if (CheckIfAlreadyInAudioChannel())
        {
            joinCallback(false);
            bool isHere = channelId == GetChannelId();
            if (!isHere) LeaveChannel(false);
            if (!isHere || (isLeavingChannel && allowRejoin)) joinAction = Retry;
        }
        else if (supportsAudioChat)
        {
            _playerId = playerId;
            JoinChannel(channelId, callSetting, joinCallback);
        }
        else joinCallback(false);
    }

    public virtual void LeaveChannel(bool allowRejoin) => (isLeavingChannel, this.allowRejoin) = (true, allowRejoin);

    public virtual void LeaveAllVoiceChannels()
    {
        isLeavingChannel = allowRejoin = false;
        joinAction = null;
    }

    public virtual void MuteSelf(bool isMuted) => IsMicMuted = isMuted;

    public virtual void MuteOthers(bool isOtherMuted, bool force)
    {
        if (isOtherMuted == IsSpeakerMuted && !force) return;
        IsSpeakerMuted = isOtherMuted;
        OnSpeakerMuted?.Invoke(isOtherMuted);
    }

    /// <summary>Silences one other player, here only.</summary>
    public abstract void MuteUser(string playerId, bool isOtherMuted);

    protected void TriggerUserJoinedCall(string channelId, IVoiceChannelParticipant participant) => OnUserJoinedCall?.Invoke(channelId, participant);
    protected void TriggerUserMuted(string channelId, string playerId, bool isMuted) => OnUserMuted?.Invoke(channelId, playerId, isMuted);
    protected void TriggerSpeechDetected(string channelId, string playerId, float audioEnergy) => OnSpeechDetected?.Invoke(channelId, playerId, audioEnergy);
    protected void TriggerChannelError(string channelId, string desc) => OnChannelError?.Invoke(channelId, desc);

    protected void TriggerUserLeftCall(string channelId, string playerId)
    {
        OnUserLeftCall?.Invoke(channelId, playerId);
        if (playerId != _playerId) return;
        isLeavingChannel = allowRejoin = false;
        Action? join = joinAction;
        joinAction = null;
        join?.Invoke();
    }
}
