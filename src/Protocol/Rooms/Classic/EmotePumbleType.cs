namespace Protocol.Rooms;

/// <summary>Role for which an emote is drawn.</summary>
public enum EmotePumbleType
{
    NONE,
    PUMBLE,
    DEVIL,
    GHOST,
}
