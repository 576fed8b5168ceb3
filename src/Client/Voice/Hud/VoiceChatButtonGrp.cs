namespace Client;

/// <summary>The buttons for the player's microphone and speaker.</summary>
public sealed class VoiceChatButtonGrp : Component
{
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] CustomIconToggle m_micToggle = null!;
    [Field] AnimationRipples? m_animationRipples;

    public void Init(VoiceChatButtonGrpInitArgs voiceChatButtonGrpInitArgs)
    {
        var args = voiceChatButtonGrpInitArgs;
        m_micToggle.Changed = args.onMicMuteChanged;
        m_speakerToggle.Changed = args.onSpeakerMuteChanged;
        m_micToggle.InitUI(new ToggleUIArgs(args.isMicMuted, args.onMicTap));
        m_speakerToggle.InitUI(new ToggleUIArgs(args.isSpeakerMuted, args.onSpeakerTap));
        EnableMic(args.canTalk);
        EnableSpeaker(args.canListen);
    }

    /// <summary>Updates the buttons without calling back. A microphone or speaker that the player may not use is shown as muted.</summary>
    /// <param name="hideBtnIfDisabled">True to hide both buttons.</param>
    public void UpdateAudioButtons(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted, bool hideBtnIfDisabled)
    {
        EnableMic(canTalk);
        EnableSpeaker(canListen);
        m_micToggle.Node.Active = !hideBtnIfDisabled;
        m_speakerToggle.Node.Active = !hideBtnIfDisabled;
        m_micToggle.SetToggleState(!canTalk || isMicMuted, changeStateWithoutNotify: true);
        m_speakerToggle.SetToggleState(!canListen || isSpeakerMuted, changeStateWithoutNotify: true);
    }

    public void EnableMic(bool isEnabled) => m_micToggle.EnableToggle(isEnabled);
    public void EnableSpeaker(bool isEnabled) => m_speakerToggle.EnableToggle(isEnabled);

    // The toggles are on while muted.
    public bool GetIsMicMuted() => m_micToggle.IsOn;
    public bool GetIsSpeakerMuted() => m_speakerToggle.IsOn;

    /// <summary>Sets the state of the button, whose callback then mutes or unmutes the microphone.</summary>
    public void MuteMic(bool isMicMuted) => m_micToggle.SetToggleState(isMicMuted, changeStateWithoutNotify: false);

    /// <summary>Sets the state of the button, whose callback then mutes or unmutes the speaker.</summary>
    public void MuteSpeaker(bool isSpeakerMuted) => m_speakerToggle.SetToggleState(isSpeakerMuted, changeStateWithoutNotify: false);
    public void ShowSpeechAnimation(float audioEnergy) => m_animationRipples?.ShowRippleAnimation(audioEnergy);
}
