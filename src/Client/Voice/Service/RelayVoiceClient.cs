using Client;
using Protocol;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace VelMora.Voice;

/// <summary>
/// Voice chat through the game's own server. Keeps trying to join the wanted channel: the
/// connection may break, and the server admits only players who are in the channel's room.
/// </summary>
public sealed class RelayVoiceClient : OstraVoiceChatClient, IDisposable
{
    /// <summary>Name of the option for the speech quality, a number from 1 to 3.</summary>
    public const string kProfile = "audio_profile";

    /// <summary>Name of the option for the number of packets to collect before playing speech.</summary>
    public const string kScenario = "audio_scenario";

    const float kRetryDelay = 1.5f, kMaxIdleTime = 10, kEnergyInterval = 0.15f, kSilenceTime = 0.6f;

    readonly VoiceMixer mMixer = new();
    readonly VoiceSender mSender;

    /// <summary>Time at which each speaking player was last heard, by player id, as a value of <see cref="Clock.AppNow"/>.</summary>
    readonly Dictionary<string, double> mSpeaking = [];
    volatile RealtimeClient? mConnection;
    Action<bool>? mJoinCallback;
    string mToken = "";

    /// <summary>
    /// The channel that the game wants, the one for which a request to join is unanswered, and the one that the player is in. Each is empty if there is none.
    /// </summary>
    string mWantedChannel = "", mRequestedChannel = "", mChannel = "";
    bool mIsInitialized, mIsSignedIn, mIsSigningIn, mHasReportedMicrophone;
    double mNextJoin, mNextEnergy, mIdleSince;
    int mCloseCount;

    public RelayVoiceClient()
    {
        mSender = new VoiceSender(packet => mConnection?.SendToZone(VoiceCommands.SPEECH, new KeyValues(capacity: 1).PutBytes(VoiceCommands.PACKET, packet)));
        // This leaves the microphone muted if the player hasn't allowed it.
        MuteSelf(isMuted: false);
    }

    public override bool IsClientInitialized => mIsInitialized;

    /// <summary>Volume of the voices. They follow the volume of the game's sounds only if the options say so.</summary>
    float Volume
    {
        get
        {
            if (IsSpeakerMuted) return 0;
            return AudioSetting?.EnableExternalRender == true ? QZ_SoundManager.SFXVolumeLevel : 1;
        }
    }

    public override string GetChannelId() => mChannel;

    public override void InitSDK(string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        base.InitSDK(gameId, playerId, displayName, audioSetting);
        mSender.Profile = Setting(kProfile) ?? VoiceSender.kPlain;
        mIsInitialized = true;
    }

    protected override void EnableAudioChat(bool isEnabled, string gameId, string playerId, string displayName, AudioSDKSetting? audioSetting)
    {
        base.EnableAudioChat(isEnabled, gameId, playerId, displayName, audioSetting);
        if (isEnabled) InitSDK(gameId, playerId, displayName, audioSetting);
        else LeaveAllVoiceChannels(callSetting: null);
    }

    protected override void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback)
    {
        // Reports an earlier request as failed if it is still open.
        AnswerJoin(hasJoined: false);
        mWantedChannel = channelId;
        mJoinCallback = callback;
        MuteSelf(!joinSetting.enableMic);
        // Once the player has joined, the game sets the speaker again, by its own rules.
        bool isSpeakerMuted = !joinSetting.enableSpeaker || AudioSetting?.EnableSpeakerOnJoin == false;
        MuteOthers(isSpeakerMuted, force: false);
        TryJoin();
    }

    public override void LeaveChannel(VoiceCallSetting? voiceCallSetting, bool allowRejoin)
    {
        // Only marks the player as leaving. Service sees that later and calls Leave, so the caller can set the next channel first.
        base.LeaveChannel(voiceCallSetting, allowRejoin);
        StopCall();
        // Without a channel, there is nothing to leave.
        bool isInChannel = mChannel.Length > 0;
        if (!isInChannel) SetLeaveChannelStatus(false);
    }

    public override void LeaveAllVoiceChannels(VoiceCallSetting? callSetting)
    {
        base.LeaveAllVoiceChannels(callSetting);
        StopCall();
        if (mChannel.Length > 0) Leave();
    }

    public override void MuteSelf(bool isMuted)
    {
        base.MuteSelf(isMuted || VLPermissionUtility.IsAudioRecordPermissionDenied);
        UpdateMicrophone();
        if (mChannel.Length == 0) return;
        mConnection?.SendToZone(VoiceCommands.MIC, new KeyValues(capacity: 1).PutBool(VoiceCommands.IS_MIC_MUTED, IsMicMuted));
        TriggerUserMuted(mChannel, PlayerId, IsMicMuted);
    }

    public override void MuteOthers(bool isOtherMuted, bool force)
    {
        base.MuteOthers(isOtherMuted, force);
        mMixer.Volume = Volume;
    }

    public override void MuteUser(string playerId, bool isOtherMuted) => mMixer.Find(playerId)?.IsMuted = isOtherMuted;

    public override void AdjustVolume(string playerId, int volume)
    {
        int decibels = Math.Clamp(volume, MinVolume, MaxVolume);
        mMixer.Find(playerId)?.Volume = MathF.Pow(10, decibels / 20f);
    }

    public void Dispose()
    {
        LeaveAllVoiceChannels(callSetting: null);
        CloseConnection();
    }

    /// <summary>Called once per frame.</summary>
    public void Service()
    {
        if (NetworkTrouble.IsOffline) mConnection?.Cut();
        mConnection?.ProcessEvents();
        // LeaveChannel has set this status. Leave resets it, through TriggerUserLeftCall.
        if (GetLeaveChannelStatus()) Leave();
        bool hasToJoin = mWantedChannel.Length > 0 && mChannel != mWantedChannel;
        if (hasToJoin && mRequestedChannel.Length == 0 && Clock.AppNow >= mNextJoin) TryJoin();
        bool isInUse = mWantedChannel.Length > 0 || mChannel.Length > 0;
        if (isInUse) mIdleSince = Clock.AppNow;
        else if (mConnection != null && Clock.AppNow - mIdleSince > kMaxIdleTime) CloseConnection();
        if (Clock.AppNow >= mNextEnergy) ReportEnergy();
    }

    /// <summary>Leaves the channel on the server, or stops trying to join, and turns off microphone and voices.</summary>
    void StopCall()
    {
        mWantedChannel = "";
        mRequestedChannel = "";
        AnswerJoin(hasJoined: false);
        mConnection?.SendToZone(VoiceCommands.LEAVE, new KeyValues());
        Microphone.Close();
        mMixer.Clear();
    }

    int? Setting(string name) => AudioSetting?.CustomSettingDict.TryGetValue(name, out int value) == true ? value : null;

    void TryJoin()
    {
        mNextJoin = Clock.AppNow + kRetryDelay;
        if (!mIsSignedIn)
        {
            if (!mIsSigningIn) SignIn().Forget();
            return;
        }
        mRequestedChannel = mWantedChannel;
        mConnection!.SendToZone(VoiceCommands.JOIN, new KeyValues(capacity: 2)
            .PutUtf(VoiceCommands.CHANNEL, mWantedChannel)
            .PutBool(VoiceCommands.IS_MIC_MUTED, IsMicMuted));
    }

    async Task SignIn()
    {
        mIsSigningIn = true;
        int closeCount = mCloseCount;
        var token = await VLAudioClientManager.Instance.GenerateTokenRequest(GameId, PlayerId, VLAudioClientManager.LoginTokenAction);
        // The connection was closed in the meantime.
        if (closeCount != mCloseCount) return;
        if (!token.IsSuccess || NetworkTrouble.IsOffline)
        {
            mIsSigningIn = false;
            AnswerJoin(hasJoined: false);
            return;
        }
        Connect(token.Response!);
    }

    /// <summary>Opens a connection, and signs in with the token as soon as it is open.</summary>
    void Connect(string token)
    {
        var connection = new RealtimeClient { HandleAtOnce = ReceiveSpeech };
        mConnection = connection;
        connection.Connection += (isOpen, _) =>
        {
            mToken = token;
            if (isOpen) Login(PlayerId);
            else CloseConnection();
        };
        connection.LoginError += _ => CloseConnection();
        connection.ConnectionLost += _ =>
        {
            // Another event may have closed this connection already. By now, the next sign-in may have begun.
            if (connection == mConnection) CloseConnection();
        };
        connection.LoggedIn += () =>
        {
            mIsSignedIn = true;
            mIsSigningIn = false;
            if (mWantedChannel.Length > 0) TryJoin();
        };
        connection.ExtensionResponse += Receive;
        connection.Connect(new RealtimeSettings(ServerAddress.Current.Host, ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    protected override void Login(string userName)
    {
        KeyValues parameters = new KeyValues(capacity: 2)
            .PutUtf(Profile.OSTRA_ENGINE_TOKEN, mToken)
            .PutUtf(RoomSignIn.API_KEY, SFSManager.ApiKey);
        mConnection?.Login(userName, password: "", VoiceCommands.ZONE, parameters);
    }

    void CloseConnection()
    {
        RealtimeClient? connection = mConnection;
        mConnection = null;
        mCloseCount++;
        mIsSignedIn = false;
        mIsSigningIn = false;
        mRequestedChannel = "";
        connection?.Disconnect();
        AnswerJoin(hasJoined: false);
        if (mChannel.Length == 0) return;
        TriggerChannelError(mChannel, QZ_UI_Screen_Strings.VOICE_LINE_LOST);
        Leave();
    }

    void AnswerJoin(bool hasJoined)
    {
        Action<bool>? answer = mJoinCallback;
        mJoinCallback = null;
        answer?.Invoke(hasJoined);
    }

    /// <summary>Resets the channel, and reports that the player has left it.</summary>
    void Leave()
    {
        string channel = mChannel;
        mChannel = "";
        Microphone.Close();
        mMixer.Clear();
        mSpeaking.Clear();
        TriggerUserLeftCall(channel, PlayerId);
    }

    void Receive(string command, KeyValues data)
    {
        string channel = data.GetText(VoiceCommands.CHANNEL) ?? "";
        string id = data.GetText(VoiceCommands.PLAYER_ID) ?? "";
        switch (command)
        {
            case VoiceCommands.JOINED when channel == mWantedChannel: OnJoined(channel, data.GetObjects(VoiceCommands.PEOPLE) ?? []); break;
            case VoiceCommands.REFUSED when channel == mRequestedChannel:
                mRequestedChannel = "";
                AnswerJoin(hasJoined: false);
                break;
            // The server has removed the player from the channel.
            case VoiceCommands.REFUSED when channel == mChannel: Leave(); break;
            case VoiceCommands.PERSON_CAME when channel == mChannel: AddParticipant(data); break;
            case VoiceCommands.PERSON_LEFT when channel == mChannel:
                mMixer.Remove(id);
                mSpeaking.Remove(id);
                UpdateMicrophone();
                TriggerUserLeftCall(channel, id);
                break;
            case VoiceCommands.MIC when channel == mChannel: TriggerUserMuted(channel, id, data.GetBool(VoiceCommands.IS_MIC_MUTED)); break;
        }
    }

    void OnJoined(string channel, KeyValues[] participants)
    {
        mChannel = channel;
        mRequestedChannel = "";
        DebugLogger.Log($"{DisplayName} is in the voice channel {channel}");
        AnswerJoin(hasJoined: true);
        TriggerUserJoinedCall(channel, new VoiceParticipant(PlayerId, IsMicMuted));
        foreach (KeyValues participant in participants) AddParticipant(participant);
    }

    void AddParticipant(KeyValues participant)
    {
        string id = participant.GetText(VoiceCommands.PLAYER_ID) ?? "";
        mMixer.Add(participant.GetInt(VoiceCommands.NUMBER), new SpeakerVoice(id, Setting(kScenario) ?? SpeakerVoice.kDefaultWaiting));
        UpdateMicrophone();
        TriggerUserJoinedCall(mChannel, new VoiceParticipant(id, participant.GetBool(VoiceCommands.IS_MIC_MUTED)));
    }

    /// <summary>Called on the connection's own thread, so that speech doesn't wait for the next frame.</summary>
    bool ReceiveSpeech(Frame frame)
    {
        if (frame.Name != VoiceCommands.SPEECH) return false;
        // Frames of speech carry the speaker's number, which the mixer knows from AddParticipant.
        if (frame.Data?.GetBytes(VoiceCommands.PACKET) is { } packet) mMixer.AddPacket((int)frame.Number, packet);
        return true;
    }

    /// <summary>Opens the microphone if it isn't muted and other players are in the channel; otherwise closes it.</summary>
    void UpdateMicrophone()
    {
        if (IsMicMuted || !mMixer.Speakers.Any())
        {
            Microphone.Close();
            return;
        }
        bool cancelsEcho = AudioSetting?.EnableAEC ?? true;
        Microphone.Open(mSender.ProcessRecording, cancelsEcho, OnMicrophoneMissing);
    }

    void OnMicrophoneMissing()
    {
        // Read first, since muting calls listeners, which might leave the channel.
        string channel = mChannel;
        MuteSelf(isMuted: true);
        if (mHasReportedMicrophone) return;
        mHasReportedMicrophone = true;
        TriggerChannelError(channel, QZ_UI_Screen_Strings.NO_MICROPHONE);
    }

    void ReportEnergy()
    {
        mNextEnergy = Clock.AppNow + kEnergyInterval;
        if (mChannel.Length == 0) return;
        // The player may have changed the volume of the game's sounds.
        mMixer.Volume = Volume;
        ReportEnergy(PlayerId, mSender.TakeEnergy());
        foreach (SpeakerVoice speaker in mMixer.Speakers) ReportEnergy(speaker.PlayerId, speaker.TakeEnergy());
    }

    void ReportEnergy(string playerId, float energy)
    {
        if (energy > 0)
        {
            mSpeaking[playerId] = Clock.AppNow;
        }
        else
        {
            // The end of speech is reported once, after a short silence.
            bool hasStopped = mSpeaking.TryGetValue(playerId, out double lastHeard) && Clock.AppNow - lastHeard >= kSilenceTime;
            if (!hasStopped) return;
            mSpeaking.Remove(playerId);
        }
        TriggerSpeechDetected(mChannel, playerId, energy);
    }
}
