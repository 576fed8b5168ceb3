namespace Server;

/// <summary>Which day of the login calendar comes next for a player, and when.</summary>
public sealed class CalendarProgress
{
    public int Round { get; set; }
    public int Claimed { get; set; }
    public long NextOpens { get; set; }
}
