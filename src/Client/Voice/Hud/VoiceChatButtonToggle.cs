namespace Client;

/// <summary>In place of both buttons for somebody who may only listen, or not even that.</summary>
public sealed class VoiceChatButtonToggle : Component
{
    [Field] Node m_micDisabledIcon = null!;
    [Field] Node m_speakerDisabledIcon = null!;
    [Field] Image m_characterIcon = null!;
    [Field] CustomIconToggle m_speakerToggle = null!;
    [Field] Label m_toggleHeader = null!;
    [Field] Sprite m_ghostSprite = null!;
    [Field] Sprite m_spectateSprite = null!;
    [Field] AnimationRipples? m_animationRipples;

    public void Init(Action<bool> onSpeakerMuteChanged) => m_speakerToggle.Changed = onSpeakerMuteChanged;

    public void SetButtonUI(bool isAlive, bool isSpectator, VoiceChatButtonGrpInitArgs args, Color ghostColor, string toggleHeader)
    {
        m_micDisabledIcon.Active = !args.canTalk;
        m_speakerDisabledIcon.Active = !args.canListen;
        m_characterIcon.Node.Active = (!isAlive || isSpectator) && args.canListen;
        (m_characterIcon.Color, m_characterIcon.Sprite) = (ghostColor, isSpectator ? m_spectateSprite : m_ghostSprite);
        m_speakerToggle.Node.Active = args.canListen;
        MuteSpeaker(args.isSpeakerMuted);
        m_toggleHeader.Text = toggleHeader;
    }

    public void MuteSpeaker(bool isSpeakerMuted) => m_speakerToggle.SetToggleState(isSpeakerMuted);
    public void SetHeader(string text) => m_toggleHeader.Text = text;
    public void ShowSpeechAnimation(float audioEnergy) => m_animationRipples?.ShowRippleAnimation(audioEnergy);
}
