namespace Client;

/// <summary>The player's microphone and loudspeaker.</summary>
public sealed class VoiceChatButtonGrp : Component
{
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] CustomIconToggle m_micToggle = null!;
    [Field] AnimationRipples? m_animationRipples;

    public void Init(Action<bool> onMicMuteChanged, Action<bool> onSpeakerMuteChanged) =>
        (m_micToggle.Changed, m_speakerToggle.Changed) = (onMicMuteChanged, onSpeakerMuteChanged);

    /// <summary>What may not be used looks muted.</summary>
    public void UpdateAudioButtons(VoiceChatButtonGrpInitArgs args)
    {
        m_micToggle.EnableToggle(args.canTalk);
        m_speakerToggle.EnableToggle(args.canListen);
        MuteMic(!args.canTalk || args.isMicMuted);
        MuteSpeaker(!args.canListen || args.isSpeakerMuted);
    }

    public void MuteMic(bool isMicMuted) => m_micToggle.SetToggleState(isMicMuted);
    public void MuteSpeaker(bool isSpeakerMuted) => m_speakerToggle.SetToggleState(isSpeakerMuted);
    public void ShowSpeechAnimation(float audioEnergy) => m_animationRipples?.ShowRippleAnimation(audioEnergy);
}
