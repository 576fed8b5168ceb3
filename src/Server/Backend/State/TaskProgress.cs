namespace Server;

/// <summary>How far a player is with a counted task, and until when it counts.</summary>
public sealed class TaskProgress
{
    public int Round { get; init; }
    public int Progress { get; set; }
    public bool IsClaimed { get; set; }
    public long Expires { get; set; }
}
