namespace Protocol.Rooms;

/// <summary>When players of a classic room may talk.</summary>
public enum VoiceChat : byte
{
    NONE,
    NEVER,
    ALWAYS,
    MEETINGS,
    MURDER_MYSTERY,
    DISCUSSIONS,
    ROYALE,
}
