namespace Server;

/// <summary>A player's progress in one round of a counted task.</summary>
public sealed class TaskProgress
{
    public int Round { get; init; }
    public int Progress { get; set; }
    public bool IsClaimed { get; set; }
    public long Expires { get; set; }
}
