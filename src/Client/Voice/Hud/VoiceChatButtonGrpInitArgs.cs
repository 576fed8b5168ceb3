namespace Client;

/// <summary>State of the player's voice buttons, and their callbacks. A tap calls back first for the change, then for itself.</summary>
public readonly record struct VoiceChatButtonGrpInitArgs(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted)
{
    public Action<bool>? onMicMuteChanged { get; init; }
    public Action<bool>? onSpeakerMuteChanged { get; init; }
    public Action? onMicTap { get; init; }
    public Action? onSpeakerTap { get; init; }
}
