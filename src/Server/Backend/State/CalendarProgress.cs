namespace Server;

/// <summary>A player's progress in the login calendar, and when the next day opens.</summary>
public sealed class CalendarProgress
{
    public int Round { get; set; }

    /// <summary>Number of days in this round whose rewards the player has claimed.</summary>
    public int Claimed { get; set; }

    public long NextOpens { get; set; }
}
