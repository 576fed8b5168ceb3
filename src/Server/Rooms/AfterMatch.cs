namespace Server.Rooms;

/// <summary>What happens to somebody in the room after the match.</summary>
public enum AfterMatch
{
    Plays,

    /// <summary>Joined too late and had to watch; plays in the next match.</summary>
    BecomesPlayer,
    Watches,

    /// <summary>Stays at the results of a match in a private room and may return to the lobby later.</summary>
    StaysAtResults,
    Leaves,
}
