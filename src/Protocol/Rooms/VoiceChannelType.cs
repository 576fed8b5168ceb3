namespace Protocol.Rooms;

/// <summary>Which players hear each other in a voice channel.</summary>
public enum VoiceChannelType : byte
{
    NONE,
    ALL,
    TEAM,
    SQUAD,
}
