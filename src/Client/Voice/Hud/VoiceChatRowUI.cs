using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora.Voice;

namespace Client;

/// <summary>A player in the wireless: he moves while he speaks, and stands under a bell jar once I have silenced him.</summary>
public sealed class VoiceChatRowUI : Component
{
    const float kAway = 0.5f, kJarFalls = 40, kJarTime = 0.2f;
    const string kIdle = "idle", kSpeaks = "robber_win_loop", kSulks = "coin_sulk";

    [Field] Label m_rowText = null!;
    [Field] Skeleton mFigure = null!;
    [Field] Node m_voiceToggle = null!;
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] Button m_avatarBtn = null!;
    [Field] AnimationRipples m_animationRipples = null!;
    [Field] Node mJar = null!;
    [Field] FadeGroup mPresence = null!;
    [Field] Color mMyName = Color.White;

    VoiceChatRowUIInitArgs? mRow;
    bool mIsMicMuted, mSpeaks;

    public string GetPlayerId() => rowPlayer?.Id ?? "";
    IPlayer? rowPlayer => mRow?.inPlayer;
    bool isMe => mRow?.isMe == true;

    protected override void OnCreated()
    {
        m_speakerToggle.Changed = isMuted =>
        {
            if (isMe)
            {
                mRow!.onMicToggleChanged(GetPlayerId(), isMuted, false);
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
            onIcon = mRow.getToggleSpriteFunc(isMe, true),
            offIcon = mRow.getToggleSpriteFunc(isMe, false),
            offStyle = isMe ? "good" : "quiet",
        });
        m_animationRipples.ShowRippleAnimation(0);
        UpdateUI(mRow.participant, mRow.canTalk);
        if (isNew) Dress();
    }

    /// <summary>Who is not in the channel is only half there.</summary>
    public void UpdateUI(IVoiceChannelParticipant? participant, bool canTalk)
    {
        bool isSilenced = participant?.IsSpeakerMuted() ?? false;
        mPresence.Alpha = participant == null ? kAway : 1;
        m_speakerToggle.EnableToggle(participant != null && (canTalk || !isMe));
        m_speakerToggle.SetToggleState(isMe ? participant?.DidMuteMic() ?? true : isSilenced, true);
        SetMicIndicatorState(participant?.DidMuteMic() ?? false);
        mJar.Active = !isMe && isSilenced;
    }

    /// <summary>He has left the channel.</summary>
    public void DisableRow() => UpdateUI(null, false);
    public void HideUI() => Node.Active = false;

    /// <summary>Somebody has switched his microphone; my own has its switch here.</summary>
    public void ShowPlayerRemoteMuteStatus(bool isMuted)
    {
        if (isMe) m_speakerToggle.SetToggleState(isMuted, true);
        SetMicIndicatorState(isMuted);
    }

    public void SetAudioEnergy(float audioEnergy)
    {
        m_animationRipples.ShowRippleAnimation(audioEnergy);
        if (mSpeaks == audioEnergy > 0) return;
        mSpeaks = audioEnergy > 0;
        Play();
    }

    void SetMicIndicatorState(bool isMuted)
    {
        mIsMicMuted = isMuted;
        m_voiceToggle.Active = !isMe && isMuted;
        Play();
    }

    void OnSpeakerToggleClicked()
    {
        if (isMe) OnMicToggleClicked();
    }

    void OnMicToggleClicked() => mRow!.onMicToggleChanged(GetPlayerId(), m_speakerToggle.IsOn, true);

    string Clip => mSpeaks ? kSpeaks : mIsMicMuted ? kSulks : kIdle;

    void Play()
    {
        if (mFigure.Playing()?.Clip != Clip) mFigure.Play(0, Clip, true);
    }

    void Dress()
    {
        if (rowPlayer is Player classic) mFigure.Show(classic, Clip).Forget();
        else if (rowPlayer?.PlayerAvatar is { } avatar) AvatarManager.Instance.ShowPlayer(avatar, mFigure, Clip, true).Forget();
    }

    void ShowJar(bool isMuted)
    {
        Tween.StopAll(mJar, finish: true);
        mJar.Active = isMuted;
        if (!isMuted) return;
        float stands = mJar.Position.Y;
        mJar.Position = mJar.Position with { Y = stands + kJarFalls };
        mJar.MoveTo(null, stands, kJarTime).With(Ease.InQuad);
    }
}
