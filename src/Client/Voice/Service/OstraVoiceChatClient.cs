namespace VelMora.Voice;

/// <summary>
/// What the game asks of a voice service. Who carries the voices derives from this and reports back by the Trigger operations,
/// all on the main thread.
/// </summary>
public abstract class OstraVoiceChatClient
{
    /// <summary>Decibels by which one player can be made quieter or louder than he speaks.</summary>
    public const int MinVolume = -10, MaxVolume = 25;

    string _gameId = "", _playerId = "", _displayName = "";
    AudioSDKSetting? _audioSetting;
    Action? joinAction;
    VoiceCallSetting? callSetting;
    bool isLeavingChannel, allowRejoin;

    public delegate void CallOnUserJoinedHandler(string channelId, IVoiceChannelParticipant userInfo);
    public delegate void CallOnUserLeftHandler(string channelId, string playerId);
    public delegate void CallOnVolumeIndicationHandler(string channelId, string playerId, float volume);
    public delegate void CallOnErrorHandler(string channelId, string errDesc);
    public delegate void OnAudioSDKEnableStatusChangedHandler(bool status);
    public delegate void CallOnUserMutedHandler(string channelId, string playerId, bool isMuted);
    public delegate void CallOnSpeakerMutedHandler(bool isMuted);

    /// <summary>Also the player himself, when he has joined or left.</summary>
    public event CallOnUserJoinedHandler? OnUserJoinedCall;
    public event CallOnUserLeftHandler? OnUserLeftCall;

    /// <summary>How loud somebody speaks, 0 to 1.</summary>
    public event CallOnVolumeIndicationHandler? OnSpeechDetected;
    public event CallOnErrorHandler? OnChannelError;
    public event OnAudioSDKEnableStatusChangedHandler? OnAudioSDKEnableStatusChanged;
    public event CallOnUserMutedHandler? OnUserMuted;

    /// <summary>Only at a change, or when it was forced: whoever hears it may answer by setting the same again.</summary>
    public event CallOnSpeakerMutedHandler? OnSpeakerMuted;

    /// <summary>Whether the remote settings want a voice chat at all.</summary>
    public bool IsAudioChatEnabled { get; private set; }
    protected bool IsMicMuted { get; private set; }
    protected bool IsSpeakerMuted { get; private set; }
    protected string GameId => _gameId;
    protected string PlayerId => _playerId;
    protected string DisplayName => _displayName;
    protected AudioSDKSetting? AudioSetting => _audioSetting;

    /// <summary>Until then a join initialises the service first.</summary>
    public abstract bool IsClientInitialized { get; }

    public bool GetIsMicMuted() => IsMicMuted;
    public bool GetIsSpeakerMuted() => IsSpeakerMuted;

    /// <summary>He has said goodbye, but nobody here has been told yet.</summary>
    public bool GetLeaveChannelStatus() => isLeavingChannel;

    /// <summary>Whoever asks for the channel that he is leaving comes back into it.</summary>
    public bool GetRejoinChannelStatus() => allowRejoin;

    /// <summary>The channel in which the player is, or none.</summary>
    public abstract string GetChannelId();
    public bool CheckIfAlreadyInAudioChannel() => GetChannelId().Length > 0;

    public virtual void InitSDK(string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        (_gameId, _audioSetting) = (gameId, audioSetting);
        SetPlayerDetails(playerId, displayName);
    }

    /// <summary>Signs in at the service.</summary>
    protected abstract void Login(string userName);

    /// <summary>Answers once, and reports the player and everybody who is there.</summary>
    protected abstract void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback);

    public void CheckAndEnableAudioChat(bool value, string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting) =>
        EnableAudioChat(value, gameId, playerId, displayName, audioSetting);

    protected virtual void EnableAudioChat(bool isEnabled, string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        _gameId = gameId;
        bool isNew = isEnabled != IsAudioChatEnabled;
        IsAudioChatEnabled = isEnabled;
        if (isNew) OnAudioSDKEnableStatusChanged?.Invoke(isEnabled);
    }

    public void JoinVoiceChannel(string gameId, string playerId, string playerName, bool supportsAudioChat, string channelId, VoiceCallSetting callSetting,
        AudioSDKSetting? audioSetting, Action<bool> joinCallback)
    {
        this.callSetting = callSetting;
        // He comes back as he was when he left.
        void Retry() => JoinVoiceChannel(gameId, playerId, playerName, supportsAudioChat, channelId, this.callSetting!.Value, audioSetting, joinCallback);
        if (CheckIfAlreadyInAudioChannel())
        {
            joinCallback(false);
            bool isHere = channelId == GetChannelId();
            if (!isHere) LeaveCurrentChannel();
            if (!isHere || (GetLeaveChannelStatus() && GetRejoinChannelStatus())) SetJoinAction(Retry);
        }
        else if (supportsAudioChat)
        {
            if (!IsClientInitialized) InitSDK(gameId, playerId, playerName, audioSetting);
            SetPlayerDetails(playerId, playerName);
            JoinChannel(channelId, callSetting, joinCallback);
        }
        else joinCallback(false);
    }

    /// <param name="voiceCallSetting">With what he comes back, if that has changed.</param>
    public virtual void LeaveChannel(VoiceCallSetting? voiceCallSetting, bool allowRejoin)
    {
        callSetting = voiceCallSetting ?? callSetting;
        SetLeaveChannelStatus(true);
        SetRejoinChannelStatus(allowRejoin);
    }

    public void LeaveCurrentChannel() => LeaveChannel(null, false);

    public virtual void LeaveAllVoiceChannels(VoiceCallSetting? callSetting)
    {
        this.callSetting = callSetting ?? this.callSetting;
        SetLeaveChannelStatus(false);
        SetRejoinChannelStatus(false);
        ClearCachedJoinAction();
    }

    public void OnAppQuit() => LeaveAllVoiceChannels(null);

    public virtual void MuteSelf(bool isMuted) => IsMicMuted = isMuted;

    public virtual void MuteOthers(bool isOtherMuted, bool force)
    {
        if (isOtherMuted == IsSpeakerMuted && !force) return;
        IsSpeakerMuted = isOtherMuted;
        OnSpeakerMuted?.Invoke(isOtherMuted);
    }

    /// <summary>Silences one other player, here only.</summary>
    public abstract void MuteUser(string playerId, bool isOtherMuted);

    /// <summary>For somebody who speaks too softly, or too loudly, from <see cref="MinVolume"/> to <see cref="MaxVolume"/>; 0 is as he speaks.</summary>
    public abstract void AdjustVolume(string playerId, int volume);

    protected void SetLeaveChannelStatus(bool value) => isLeavingChannel = value;
    protected void SetRejoinChannelStatus(bool value) => allowRejoin = value;

    /// <summary>A join that has to wait until the player has left.</summary>
    protected void SetJoinAction(Action action) => joinAction = action;
    protected void ClearCachedJoinAction() => joinAction = null;
    protected void TriggerJoinAction() => joinAction?.Invoke();

    protected void TriggerUserJoinedCall(string channelId, IVoiceChannelParticipant participant) => OnUserJoinedCall?.Invoke(channelId, participant);
    protected void TriggerUserMuted(string channelId, string playerId, bool isMuted) => OnUserMuted?.Invoke(channelId, playerId, isMuted);
    protected void TriggerSpeechDetected(string channelId, string playerId, float audioEnergy) => OnSpeechDetected?.Invoke(channelId, playerId, audioEnergy);
    protected void TriggerChannelError(string channelId, string desc) => OnChannelError?.Invoke(channelId, desc);

    protected void TriggerUserLeftCall(string channelId, string playerId)
    {
        OnUserLeftCall?.Invoke(channelId, playerId);
        if (playerId != _playerId) return;
        SetLeaveChannelStatus(false);
        SetRejoinChannelStatus(false);
        TriggerJoinAction();
        ClearCachedJoinAction();
    }

    void SetPlayerDetails(string playerId, string playerName) => (_playerId, _displayName) = (playerId, playerName);
}
