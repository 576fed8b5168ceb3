namespace Protocol.Rooms;

/// <summary>How close a finished match was, by winning side.</summary>
public enum GameHighlight : byte
{
    NONE,
    PUMBLE_FLAWLESS,
    PUMBLE_EASY,
    PUMBLE_CHALLENGING,
    PUMBLE_CLOSECALL,
    DEVIL_BRUTUAL,
    DEVIL_EASY,
    DEVIL_CHALLENGING,
    DEVIL_TOUGH,
}
