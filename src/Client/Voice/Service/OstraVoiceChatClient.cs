namespace VelMora.Voice;

/// <summary>
/// Base class for voice chat clients. Derived classes transmit the voices, and report events on the main thread through the Trigger methods.
/// </summary>
public abstract class OstraVoiceChatClient
{
    /// <summary>Range in which the volume of a single player can be adjusted, in decibels.</summary>
    public const int MinVolume = -10, MaxVolume = 25;

    string _gameId = "", _playerId = "", _displayName = "";
    AudioSDKSetting? _audioSetting;
    Action? joinAction;

    /// <summary>Settings for a join that has to wait until the player has left the current channel.</summary>
    VoiceCallSetting? callSetting;
    bool isLeavingChannel, allowRejoin;

    public delegate void CallOnUserJoinedHandler(string channelId, IVoiceChannelParticipant userInfo);
    public delegate void CallOnUserLeftHandler(string channelId, string playerId);
    public delegate void CallOnVolumeIndicationHandler(string channelId, string playerId, float volume);
    public delegate void CallOnErrorHandler(string channelId, string errDesc);
    public delegate void OnAudioSDKEnableStatusChangedHandler(bool status);
    public delegate void CallOnUserMutedHandler(string channelId, string playerId, bool isMuted);
    public delegate void CallOnSpeakerMutedHandler(bool isMuted);

    /// <summary>Called for each player who joins the channel. When the local player joins, it is also called for those who are already there.</summary>
    public event CallOnUserJoinedHandler? OnUserJoinedCall;

    /// <summary>Called when the local player or another one has left the channel.</summary>
    public event CallOnUserLeftHandler? OnUserLeftCall;

    /// <summary>Called with the energy of a player's speech, from 0 to 1.</summary>
    public event CallOnVolumeIndicationHandler? OnSpeechDetected;
    public event CallOnErrorHandler? OnChannelError;
    public event OnAudioSDKEnableStatusChangedHandler? OnAudioSDKEnableStatusChanged;
    public event CallOnUserMutedHandler? OnUserMuted;

    /// <summary>Called when all other players have been muted or unmuted on this device.</summary>
    public event CallOnSpeakerMutedHandler? OnSpeakerMuted;

    /// <summary>True if the remote settings enable the voice chat.</summary>
    public bool IsAudioChatEnabled { get; private set; }
    protected bool IsMicMuted { get; private set; }
    protected bool IsSpeakerMuted { get; private set; }
    protected string GameId => _gameId;
    protected string PlayerId => _playerId;
    protected string DisplayName => _displayName;
    protected AudioSDKSetting? AudioSetting => _audioSetting;

    public abstract bool IsClientInitialized { get; }

    public bool GetIsMicMuted() => IsMicMuted;
    public bool GetIsSpeakerMuted() => IsSpeakerMuted;

    /// <summary>Whether the player is leaving the channel.</summary>
    public bool GetLeaveChannelStatus() => isLeavingChannel;

    /// <summary>Whether the player may rejoin the channel that they are leaving.</summary>
    public bool GetRejoinChannelStatus() => allowRejoin;

    /// <summary>Id of the channel that the player is in; empty if there is none.</summary>
    public abstract string GetChannelId();
    public bool CheckIfAlreadyInAudioChannel() => GetChannelId().Length > 0;

    public virtual void InitSDK(string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        _gameId = gameId;
        _audioSetting = audioSetting;
        SetPlayerDetails(playerId, displayName);
    }

    /// <summary>Signs in to the service.</summary>
    protected abstract void Login(string userName);

    /// <summary>Joins a channel. Calls back once, and reports all participants including the local player.</summary>
    protected abstract void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback);

    public void CheckAndEnableAudioChat(bool value, string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting) =>
        EnableAudioChat(value, gameId, playerId, displayName, audioSetting);

    protected virtual void EnableAudioChat(bool isEnabled, string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        _gameId = gameId;
        bool hasChanged = isEnabled != IsAudioChatEnabled;
        IsAudioChatEnabled = isEnabled;
        if (hasChanged) OnAudioSDKEnableStatusChanged?.Invoke(isEnabled);
    }

    public void JoinVoiceChannel(string gameId, string playerId, string playerName, bool supportsAudioChat, string channelId, VoiceCallSetting callSetting,
        AudioSDKSetting? audioSetting, Action<bool> joinCallback)
    {
        this.callSetting = callSetting;
        if (CheckIfAlreadyInAudioChannel())
        {
            // If joining is tried again later, the callback is called again.
            joinCallback(false);
            bool isInOtherChannel = channelId != GetChannelId();
            if (isInOtherChannel)
            {
                LeaveCurrentChannel();
                // This only begins to leave the channel, so the join that follows can still be set.
                SetJoinAction(Retry);
                return;
            }
            // If the player is just leaving this channel, they join it again afterwards.
            bool canRejoin = GetLeaveChannelStatus() && GetRejoinChannelStatus();
            if (canRejoin) SetJoinAction(Retry);
            return;
        }
        if (!supportsAudioChat)
        {
            joinCallback(false);
            return;
        }
        if (!IsClientInitialized) InitSDK(gameId, playerId, playerName, audioSetting);
        SetPlayerDetails(playerId, playerName);
        JoinChannel(channelId, callSetting, joinCallback);

        // Uses the latest settings, since they may change when the player leaves.
        void Retry() => JoinVoiceChannel(gameId, playerId, playerName, supportsAudioChat, channelId, this.callSetting!.Value, audioSetting, joinCallback);
    }

    /// <summary>Begins to leave the channel. A join that waits for this begins when the player has left.</summary>
    /// <param name="voiceCallSetting">Settings for a rejoin; null to keep the previous ones.</param>
    public virtual void LeaveChannel(VoiceCallSetting? voiceCallSetting, bool allowRejoin)
    {
        callSetting = voiceCallSetting ?? callSetting;
        SetLeaveChannelStatus(true);
        SetRejoinChannelStatus(allowRejoin);
    }

    public void LeaveCurrentChannel() => LeaveChannel(voiceCallSetting: null, allowRejoin: false);

    /// <summary>Leaves the channel at once, and cancels a join that waits for this.</summary>
    public virtual void LeaveAllVoiceChannels(VoiceCallSetting? callSetting)
    {
        this.callSetting = callSetting ?? this.callSetting;
        SetLeaveChannelStatus(false);
        SetRejoinChannelStatus(false);
        ClearCachedJoinAction();
    }

    public void OnAppQuit() => LeaveAllVoiceChannels(callSetting: null);

    public virtual void MuteSelf(bool isMuted) => IsMicMuted = isMuted;

    public virtual void MuteOthers(bool isOtherMuted, bool force)
    {
        if (isOtherMuted == IsSpeakerMuted && !force) return;
        IsSpeakerMuted = isOtherMuted;
        OnSpeakerMuted?.Invoke(isOtherMuted);
    }

    /// <summary>Silences another player on this device.</summary>
    public abstract void MuteUser(string playerId, bool isOtherMuted);

    /// <summary>Adjusts the volume of another player, from <see cref="MinVolume"/> to <see cref="MaxVolume"/>. 0 is the normal volume.</summary>
    public abstract void AdjustVolume(string playerId, int volume);

    protected void SetLeaveChannelStatus(bool value) => isLeavingChannel = value;
    protected void SetRejoinChannelStatus(bool value) => allowRejoin = value;

    /// <summary>Sets a join that has to wait until the player has left the current channel.</summary>
    protected void SetJoinAction(Action action) => joinAction = action;
    protected void ClearCachedJoinAction() => joinAction = null;
    protected void TriggerJoinAction() => joinAction?.Invoke();

    protected void TriggerUserJoinedCall(string channelId, IVoiceChannelParticipant participant) => OnUserJoinedCall?.Invoke(channelId, participant);
    protected void TriggerUserMuted(string channelId, string playerId, bool isMuted) => OnUserMuted?.Invoke(channelId, playerId, isMuted);
    protected void TriggerSpeechDetected(string channelId, string playerId, float audioEnergy) => OnSpeechDetected?.Invoke(channelId, playerId, audioEnergy);
    protected void TriggerChannelError(string channelId, string desc) => OnChannelError?.Invoke(channelId, desc);

    /// <summary>Reports that a player has left the channel. If it was the local player, the join that has waited for this begins.</summary>
    protected void TriggerUserLeftCall(string channelId, string playerId)
    {
        OnUserLeftCall?.Invoke(channelId, playerId);
        if (playerId != _playerId) return;
        SetLeaveChannelStatus(false);
        SetRejoinChannelStatus(false);
        TriggerJoinAction();
        ClearCachedJoinAction();
    }

    void SetPlayerDetails(string playerId, string playerName)
    {
        _playerId = playerId;
        _displayName = playerName;
    }
}
