namespace Client;

/// <summary>What a player may do with his voice now, and what he does.</summary>
public readonly record struct VoiceChatButtonGrpInitArgs(bool canTalk, bool isMicMuted, bool canListen, bool isSpeakerMuted);
