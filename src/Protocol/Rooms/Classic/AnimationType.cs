namespace Protocol.Rooms;

/// <summary>What a relayed animation shows.</summary>
public enum AnimationType : byte
{
    VENT = 1,
    VENT_ARROW,
    HIDDEN_IN,
    HIDDEN_OUT,
    SEARCHING,
    EMOTE,
    COP_ROBBER_MAZE,
}
