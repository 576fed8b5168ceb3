namespace Server;

/// <summary>A player's progress in the login calendar, and when the next day opens.</summary>
public sealed class CalendarProgress
{
    public int Round { get; set; }
    public int Claimed { get; set; }
    public long NextOpens { get; set; }
}
