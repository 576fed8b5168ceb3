namespace Client;

/// <summary>The player's microphone and loudspeaker.</summary>
public sealed class VoiceChatButtonGrp : Component
{
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] CustomIconToggle m_micToggle = null!;
    [Field] AnimationRipples? m_animationRipples;

    public void Init(VoiceChatButtonGrpInitArgs voiceChatButtonGrpInitArgs)
    {
        var args = voiceChatButtonGrpInitArgs;
        (m_micToggle.Changed, m_speakerToggle.Changed) = (args.onMicMuteChanged, args.onSpeakerMuteChanged);
        m_micToggle.InitUI(new ToggleUIArgs(args.isMicMuted, args.onMicTap));
        m_speakerToggle.InitUI(new ToggleUIArgs(args.isSpeakerMuted, args.onSpeakerTap));
        EnableMic(args.canTalk);
        EnableSpeaker(args.canListen);
    }

    /// <summary>What may not be used looks muted. Nobody else hears of it: it follows from what they have told.</summary>
    public void UpdateAudioButtons(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted, bool hideBtnIfDisabled)
    {
        EnableMic(canTalk);
        EnableSpeaker(canListen);
        m_micToggle.Node.Active = m_speakerToggle.Node.Active = !hideBtnIfDisabled;
        m_micToggle.SetToggleState(!canTalk || isMicMuted, true);
        m_speakerToggle.SetToggleState(!canListen || isSpeakerMuted, true);
    }

    public void EnableMic(bool isEnabled) => m_micToggle.EnableToggle(isEnabled);
    public void EnableSpeaker(bool isEnabled) => m_speakerToggle.EnableToggle(isEnabled);
    public bool GetIsMicMuted() => m_micToggle.IsOn;
    public bool GetIsSpeakerMuted() => m_speakerToggle.IsOn;

    /// <summary>As if the player had switched it: microphone or loudspeaker follow.</summary>
    public void MuteMic(bool isMicMuted) => m_micToggle.SetToggleState(isMicMuted, false);
    public void MuteSpeaker(bool isSpeakerMuted) => m_speakerToggle.SetToggleState(isSpeakerMuted, false);
    public void ShowSpeechAnimation(float audioEnergy) => m_animationRipples?.ShowRippleAnimation(audioEnergy);
}
