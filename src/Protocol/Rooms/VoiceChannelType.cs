namespace Protocol.Rooms;

/// <summary>Who hears a player.</summary>
public enum VoiceChannelType : byte
{
    NONE,
    ALL,
    TEAM,
    SQUAD,
}
