namespace Client;

/// <summary>What a player may do with his voice now, and who hears what he does. A tap is told after the change that it made.</summary>
public readonly record struct VoiceChatButtonGrpInitArgs(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted)
{
    public Action<bool>? onMicMuteChanged { get; init; }
    public Action<bool>? onSpeakerMuteChanged { get; init; }
    public Action? onMicTap { get; init; }
    public Action? onSpeakerTap { get; init; }
}
