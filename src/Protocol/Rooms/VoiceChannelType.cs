namespace Protocol.Rooms;

/// <summary>The players who hear each other in a voice channel.</summary>
public enum VoiceChannelType : byte
{
    NONE,
    ALL,
    TEAM,
    SQUAD,
}
