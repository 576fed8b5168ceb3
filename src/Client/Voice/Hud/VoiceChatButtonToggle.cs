/*
 * Sets up the replacement view from the same arguments as the regular voice buttons. SetButtonUI
 * decides which icons show and connects the speaker toggle; the remaining methods adjust single
 * parts later.
 */
namespace Client;

/// <summary>
/// Replaces the voice buttons if the player can neither talk nor listen, or is dead and can't talk. Dead players who can listen get a button for the speaker.
/// </summary>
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

    public void SetButtonUI(bool isAlive, bool isSpectator, VoiceChatButtonGrpInitArgs btnGrpInitArgs, Color ghostColor, string toggleHeader)
    {
        bool canListen = btnGrpInitArgs.canListen;
        m_micDisabledIcon.Active = !btnGrpInitArgs.canTalk;
        m_speakerDisabledIcon.Active = !canListen;
        // A living spectator who can listen sees the spectate sprite, and a dead non-spectator the
        // ghost. Without listening, the icon is hidden in both cases and the disabled speaker icon
        // shows instead.
        m_characterIcon.Node.Active = (!isAlive || isSpectator) && canListen;
        m_characterIcon.Color = ghostColor;
        m_characterIcon.Sprite = isSpectator ? m_spectateSprite : m_ghostSprite;
        m_speakerToggle.Changed = btnGrpInitArgs.onSpeakerMuteChanged;
        // InitUI sets the state silently, so the listener attached just above isn't called for the
        // initial value.
        m_speakerToggle.InitUI(new ToggleUIArgs(btnGrpInitArgs.isSpeakerMuted, btnGrpInitArgs.onSpeakerTap));
        m_speakerToggle.Node.Active = canListen;
        EnableSpeaker(canListen);
        SetHeader(toggleHeader);
    }

    public void EnableSpeaker(bool isEnabled) => m_speakerToggle.EnableToggle(isEnabled);
    /// <summary>
    /// Notifies the Changed listener, but only if the state differs from the current one.
    /// </summary>
    public void MuteSpeaker(bool isSpeakerMuted) => m_speakerToggle.SetToggleState(isSpeakerMuted, changeStateWithoutNotify: false);
    public void SetHeader(string text) => m_toggleHeader.Text = text;
    public void ShowSpeechAnimation(float audioEnergy) => m_animationRipples?.ShowRippleAnimation(audioEnergy);
}
