namespace Protocol.Rooms;

/// <summary>When the players of a room may use the voice chat.</summary>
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
