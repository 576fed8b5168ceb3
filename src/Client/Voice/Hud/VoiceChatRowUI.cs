using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora.Voice;

namespace Client;

/// <summary>Row for a player in the voice panel. Their figure dances while they speak, and stands under a bell jar while they are silenced.</summary>
public sealed class VoiceChatRowUI : Component
{
    const float kAbsentAlpha = 0.5f, kJarFallHeight = 40, kJarTime = 0.2f;
    const string kIdleClip = "idle", kSpeakingClip = "robber_win_loop", kMutedClip = "coin_sulk";

    [Field] Label m_rowText = null!;
    [Field] Skeleton mFigure = null!;

    /// <summary>Icon that shows that another player's microphone is muted.</summary>
    [Field] Node m_voiceToggle = null!;

    /// <summary>Mutes the microphone in the local player's row. In other rows, it silences the player.</summary>
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] Button m_avatarBtn = null!;
    [Field] AnimationRipples m_animationRipples = null!;
    [Field] Node mJar = null!;
    [Field] FadeGroup mPresence = null!;
    [Field] Color mMyName = Color.White;

    VoiceChatRowUIInitArgs? mRow;
    bool mIsMicMuted, mIsSpeaking;

    public string GetPlayerId() => rowPlayer?.Id ?? "";
    IPlayer? rowPlayer => mRow?.inPlayer;
    bool isMe => mRow?.isMe == true;

    protected override void OnCreated()
    {
        m_speakerToggle.Changed = isMuted =>
        {
            if (isMe)
            {
                mRow!.onMicToggleChanged(isMuted);
                return;
            }
            ShowJar(isMuted);
            mRow?.onSpeakerToggleChanged(GetPlayerId(), isMuted);
        };
        m_avatarBtn.Tapped += () =>
        {
            if (isMe || rowPlayer == null || UIManager.Instance.IsOpen(ScreenId.RoleRevealScreenId)) return;
            QZ_SoundManager.Instance.PlayButtonClickClip();
            mRow!.onAvatarTap(rowPlayer);
        };
    }

    public void InitUI(VoiceChatRowUIInitArgs voiceChatRowUIInitArgs)
    {
        IPlayer player = voiceChatRowUIInitArgs.inPlayer;
        bool isNew = rowPlayer?.Id != player.Id;
        mRow = voiceChatRowUIInitArgs;
        Node.Active = true;
        string name = player.Name();
        m_rowText.Text = Label.Escape(name);
        m_rowText.Color = isMe ? mMyName : Color.White;
        m_speakerToggle.InitUI(new ToggleUIArgs(m_speakerToggle.IsOn, OnSpeakerToggleClicked)
        {
            onIcon = mRow.getToggleSpriteFunc(isMe, isMuted: true),
            offIcon = mRow.getToggleSpriteFunc(isMe, isMuted: false),
            offStyle = isMe ? "good" : "quiet",
        });
        m_animationRipples.ShowRippleAnimation(rippleAmount: 0);
        UpdateUI(mRow.participant, mRow.canTalk);
        if (isNew) Dress();
    }

    /// <summary>Updates the row. A player who isn't in the voice channel is shown half transparent.</summary>
    public void UpdateUI(IVoiceChannelParticipant? participant, bool canTalk)
    {
        bool isSilenced = participant?.IsSpeakerMuted() ?? false;
        bool hasMutedMic = participant?.DidMuteMic() ?? false;
        bool isMyMicOff = participant == null || hasMutedMic;
        bool isToggleMuted = isMe ? isMyMicOff : isSilenced;
        mPresence.Alpha = participant == null ? kAbsentAlpha : 1;
        m_speakerToggle.EnableToggle(participant != null && (canTalk || !isMe));
        m_speakerToggle.SetToggleState(isToggleMuted, changeStateWithoutNotify: true);
        SetMicIndicatorState(hasMutedMic);
        mJar.Active = !isMe && isSilenced;
    }

    /// <summary>Called when the player has left the voice channel.</summary>
    public void DisableRow() => UpdateUI(participant: null, canTalk: false);
    public void HideUI() => Node.Active = false;

    /// <summary>Called when the player has muted or unmuted their microphone. The toggle shows it for the local player, an icon for others.</summary>
    public void ShowPlayerRemoteMuteStatus(bool isMuted)
    {
        if (isMe) m_speakerToggle.SetToggleState(isMuted, changeStateWithoutNotify: true);
        SetMicIndicatorState(isMuted);
    }

    public void SetAudioEnergy(float audioEnergy)
    {
        m_animationRipples.ShowRippleAnimation(audioEnergy);
        bool isSpeaking = audioEnergy > 0;
        if (isSpeaking == mIsSpeaking) return;
        mIsSpeaking = isSpeaking;
        Play();
    }

    void SetMicIndicatorState(bool isMuted)
    {
        mIsMicMuted = isMuted;
        m_voiceToggle.Active = !isMe && isMuted;
        Play();
    }

    /// <summary>Called after a tap on the toggle. Its <see cref="CustomIconToggle.Changed"/> has already muted the microphone or silenced the player.</summary>
    void OnSpeakerToggleClicked()
    {
        // For the microphone, the tap is reported as well, so that the player's choice is saved.
        if (isMe) OnMicToggleClicked();
    }

    void OnMicToggleClicked() => mRow!.onMicTap();

    string Clip
    {
        get
        {
            if (mIsSpeaking) return kSpeakingClip;
            return mIsMicMuted ? kMutedClip : kIdleClip;
        }
    }

    void Play()
    {
        if (mFigure.Playing()?.Clip != Clip) mFigure.Play(track: 0, Clip, loop: true);
    }

    void Dress()
    {
        if (rowPlayer is Player classic) mFigure.Show(classic, Clip).Forget();
        else if (rowPlayer?.PlayerAvatar is { } avatar) AvatarManager.Instance.ShowPlayer(avatar, mFigure, Clip, loop: true).Forget();
    }

    void ShowJar(bool isMuted)
    {
        // Finishes a fall that is still running, since the jar's position is used below as the end of the next fall.
        Tween.StopAll(mJar, finish: true);
        mJar.Active = isMuted;
        if (!isMuted) return;
        float target = mJar.Position.Y;
        mJar.Position = mJar.Position with { Y = target + kJarFallHeight };
        mJar.MoveTo(x: null, target, kJarTime).With(Ease.InQuad);
    }
}
