using Client;
using Protocol;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace VelMora.Voice;

/// <summary>
/// Talks through the game's own server. As long as a channel is wanted it keeps asking for it: the line may break, and the server
/// lets somebody in only when his room does.
/// </summary>
public sealed class RelayVoiceClient : OstraVoiceChatClient, IDisposable
{
    /// <summary>How good speech sounds, from 1, and how many packets wait before somebody is heard: more for a line that stutters.</summary>
    public const string kProfile = "audio_profile", kScenario = "audio_scenario";

    const float kTriesAgainAfter = 1.5f, kIdleFor = 10, kTellsEnergyEvery = 0.15f, kQuietFor = 0.6f;

    readonly VoiceMixer mMixer = new();
    readonly VoiceSender mSender;

    /// <summary>Who speaks, and when he was last heard.</summary>
    readonly Dictionary<string, double> mSpeaking = [];
    volatile RealtimeClient? mLine;
    Action<bool>? mAnswer;
    string mWanted = "", mAsked = "", mIn = "", mToken = "";
    bool mIsInitialized, mIsSignedIn, mIsSigningIn, mHasComplained;
    double mNextTry, mNextEnergy, mIdleSince;
    int mHangUps;

    public RelayVoiceClient()
    {
        mSender = new VoiceSender(packet => mLine?.SendToZone(VoiceCommands.SPEECH, new KeyValues(1).PutBytes(VoiceCommands.PACKET, packet)));
        MuteSelf(false);
    }

    public override bool IsClientInitialized => mIsInitialized;

    /// <summary>The game's own sounds have a volume; voices have it only when they are rendered like those.</summary>
    float Volume => IsSpeakerMuted ? 0 : AudioSetting?.EnableExternalRender == true ? QZ_SoundManager.SFXVolumeLevel : 1;

    public override string GetChannelId() => mIn;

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
        else LeaveAllVoiceChannels(null);
    }

    protected override void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback)
    {
        Answer(false);
        (mWanted, mAnswer) = (channelId, callback);
        MuteSelf(!joinSetting.enableMic);
        // Where the loudspeaker stays off at first, the game opens it when the player is in.
        MuteOthers(!joinSetting.enableSpeaker || AudioSetting?.EnableSpeakerOnJoin == false, false);
        Try();
    }

    public override void LeaveChannel(VoiceCallSetting? voiceCallSetting, bool allowRejoin)
    {
        base.LeaveChannel(voiceCallSetting, allowRejoin);
        StopTalking();
        // Whoever asked for it may want to say first where the player goes next: the next frame tells them.
        if (mIn.Length == 0) SetLeaveChannelStatus(false);
    }

    public override void LeaveAllVoiceChannels(VoiceCallSetting? callSetting)
    {
        base.LeaveAllVoiceChannels(callSetting);
        StopTalking();
        if (mIn.Length > 0) Leave();
    }

    public override void MuteSelf(bool isMuted)
    {
        base.MuteSelf(isMuted || VLPermissionUtility.IsAudioRecordPermissionDenied);
        OpenMicrophone();
        if (mIn.Length == 0) return;
        mLine?.SendToZone(VoiceCommands.MIC, new KeyValues(1).PutBool(VoiceCommands.IS_MIC_MUTED, IsMicMuted));
        TriggerUserMuted(mIn, PlayerId, IsMicMuted);
    }

    public override void MuteOthers(bool isOtherMuted, bool force)
    {
        base.MuteOthers(isOtherMuted, force);
        mMixer.Volume = Volume;
    }

    public override void MuteUser(string playerId, bool isOtherMuted) => mMixer.Find(playerId)?.IsMuted = isOtherMuted;

    public override void AdjustVolume(string playerId, int volume) =>
        mMixer.Find(playerId)?.Volume = MathF.Pow(10, Math.Clamp(volume, MinVolume, MaxVolume) / 20f);

    public void Dispose()
    {
        LeaveAllVoiceChannels(null);
        HangUp();
    }

    /// <summary>Once a frame.</summary>
    public void Service()
    {
        if (NetworkTrouble.Off) mLine?.Cut();
        mLine?.ProcessEvents();
        if (GetLeaveChannelStatus()) Leave();
        if (mWanted.Length > 0 && mIn != mWanted && mAsked.Length == 0 && Clock.AppNow >= mNextTry) Try();
        if (mWanted.Length + mIn.Length > 0) mIdleSince = Clock.AppNow;
        else if (mLine != null && Clock.AppNow - mIdleSince > kIdleFor) HangUp();
        if (Clock.AppNow >= mNextEnergy) TellEnergy();
    }

    void StopTalking()
    {
        mWanted = mAsked = "";
        Answer(false);
        mLine?.SendToZone(VoiceCommands.LEAVE, new KeyValues());
        Microphone.Close();
        mMixer.Clear();
    }

    int? Setting(string name) => AudioSetting?.CustomSettingDict.TryGetValue(name, out int value) == true ? value : null;

    void Try()
    {
        mNextTry = Clock.AppNow + kTriesAgainAfter;
        if (!mIsSignedIn)
        {
            if (!mIsSigningIn) SignIn().Forget();
            return;
        }
        mAsked = mWanted;
        mLine!.SendToZone(VoiceCommands.JOIN, new KeyValues(2).PutUtf(VoiceCommands.CHANNEL, mWanted).PutBool(VoiceCommands.IS_MIC_MUTED, IsMicMuted));
    }

    async Task SignIn()
    {
        mIsSigningIn = true;
        int hangUps = mHangUps;
        var token = await VLAudioClientManager.Instance.GenerateTokenRequest(GameId, PlayerId, VLAudioClientManager.LoginTokenAction);
        // It was hung up meanwhile.
        if (hangUps != mHangUps) return;
        if (!token.IsSuccess || NetworkTrouble.Off)
        {
            mIsSigningIn = false;
            Answer(false);
            return;
        }
        var line = mLine = new RealtimeClient { HearsAtOnce = HearSpeech };
        line.Connection += (isOpen, _) =>
        {
            mToken = token.Response!;
            if (isOpen) Login(PlayerId);
            else HangUp();
        };
        line.LoginError += _ => HangUp();
        line.ConnectionLost += _ =>
        {
            if (line == mLine) HangUp();
        };
        line.LoggedIn += () =>
        {
            (mIsSignedIn, mIsSigningIn) = (true, false);
            if (mWanted.Length > 0) Try();
        };
        line.ExtensionResponse += Hear;
        line.Connect(new RealtimeSettings(ServerAddress.Current.Host, ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    protected override void Login(string userName) => mLine?.Login(userName, "", VoiceCommands.ZONE,
        new KeyValues(2).PutUtf(Profile.OSTRA_ENGINE_TOKEN, mToken).PutUtf(RoomSignIn.API_KEY, SFSManager.ApiKey));

    void HangUp()
    {
        RealtimeClient? line = mLine;
        mLine = null;
        mHangUps++;
        mIsSignedIn = mIsSigningIn = false;
        mAsked = "";
        line?.Disconnect();
        Answer(false);
        if (mIn.Length == 0) return;
        TriggerChannelError(mIn, QZ_UI_Screen_Strings.VOICE_LINE_LOST);
        Leave();
    }

    void Answer(bool hasJoined)
    {
        Action<bool>? answer = mAnswer;
        mAnswer = null;
        answer?.Invoke(hasJoined);
    }

    void Leave()
    {
        string channel = mIn;
        mIn = "";
        Microphone.Close();
        mMixer.Clear();
        mSpeaking.Clear();
        TriggerUserLeftCall(channel, PlayerId);
    }

    void Hear(string command, KeyValues data)
    {
        string channel = data.GetText(VoiceCommands.CHANNEL) ?? "", id = data.GetText(VoiceCommands.PLAYER_ID) ?? "";
        switch (command)
        {
            case VoiceCommands.JOINED when channel == mWanted: Enter(channel, data.GetObjects(VoiceCommands.PEOPLE) ?? []); break;
            case VoiceCommands.REFUSED when channel == mAsked:
                mAsked = "";
                Answer(false);
                break;
            case VoiceCommands.REFUSED when channel == mIn: Leave(); break;
            case VoiceCommands.PERSON_CAME when channel == mIn: Meet(data); break;
            case VoiceCommands.PERSON_LEFT when channel == mIn:
                mMixer.Remove(id);
                mSpeaking.Remove(id);
                OpenMicrophone();
                TriggerUserLeftCall(channel, id);
                break;
            case VoiceCommands.MIC when channel == mIn: TriggerUserMuted(channel, id, data.GetBool(VoiceCommands.IS_MIC_MUTED)); break;
        }
    }

    void Enter(string channel, KeyValues[] people)
    {
        (mIn, mAsked) = (channel, "");
        DebugLogger.Log($"{DisplayName} is in the voice channel {channel}");
        Answer(true);
        TriggerUserJoinedCall(channel, new VoiceParticipant(PlayerId, IsMicMuted));
        foreach (KeyValues person in people) Meet(person);
    }

    void Meet(KeyValues person)
    {
        string id = person.GetText(VoiceCommands.PLAYER_ID) ?? "";
        mMixer.Add(person.GetInt(VoiceCommands.NUMBER), new SpeakerVoice(id, Setting(kScenario) ?? SpeakerVoice.kWaiting));
        OpenMicrophone();
        TriggerUserJoinedCall(mIn, new VoiceParticipant(id, person.GetBool(VoiceCommands.IS_MIC_MUTED)));
    }

    /// <summary>On the line's own thread: sound doesn't wait for the next frame.</summary>
    bool HearSpeech(Frame frame)
    {
        if (frame.Name != VoiceCommands.SPEECH) return false;
        if (frame.Data?.GetBytes(VoiceCommands.PACKET) is { } packet) mMixer.Hear((int)frame.Number, packet);
        return true;
    }

    /// <summary>It listens only while somebody may hear it.</summary>
    void OpenMicrophone()
    {
        if (IsMicMuted || !mMixer.Speakers.Any()) Microphone.Close();
        else Microphone.Open(mSender.Hear, AudioSetting?.EnableAEC != false, MissMicrophone);
    }

    void MissMicrophone()
    {
        string channel = mIn;
        MuteSelf(true);
        if (mHasComplained) return;
        mHasComplained = true;
        TriggerChannelError(channel, QZ_UI_Screen_Strings.NO_MICROPHONE);
    }

    void TellEnergy()
    {
        mNextEnergy = Clock.AppNow + kTellsEnergyEvery;
        if (mIn.Length == 0) return;
        mMixer.Volume = Volume;
        TellEnergy(PlayerId, mSender.TakeEnergy());
        foreach (SpeakerVoice speaker in mMixer.Speakers) TellEnergy(speaker.PlayerId, speaker.TakeEnergy());
    }

    void TellEnergy(string playerId, float energy)
    {
        if (energy > 0) mSpeaking[playerId] = Clock.AppNow;
        else if (!mSpeaking.TryGetValue(playerId, out double last) || Clock.AppNow - last < kQuietFor || !mSpeaking.Remove(playerId)) return;
        TriggerSpeechDetected(mIn, playerId, energy);
    }
}
