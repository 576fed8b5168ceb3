namespace Protocol.Rooms;

/// <summary>Which side's form of an emote is shown.</summary>
public enum EmotePumbleType
{
    NONE,
    PUMBLE,
    DEVIL,
    GHOST,
}
