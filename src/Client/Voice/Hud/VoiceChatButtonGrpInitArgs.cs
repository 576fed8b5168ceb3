namespace Client;

/// <summary>State of the player's voice buttons, and their callbacks. After a tap, the callback for the change comes before the one for the tap.</summary>
public readonly record struct VoiceChatButtonGrpInitArgs(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted)
{
    public Action<bool>? onMicMuteChanged { get; init; }
    public Action<bool>? onSpeakerMuteChanged { get; init; }
    public Action? onMicTap { get; init; }
    public Action? onSpeakerTap { get; init; }
}
