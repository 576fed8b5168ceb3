namespace Protocol.Rooms;

/// <summary>Why a shooter match ended.</summary>
public enum WinnerReason
{
    NONE,
    MATCHDRAW,
    SCOREDIFF,
    MATCHOVER,
}
