namespace Server;

/// <summary>A reward that waits until the player comes for it.</summary>
public sealed class HeldReward
{
    public required string Id { get; init; }
    public required HeldFor For { get; init; }
    public List<Goods> Goods { get; init; } = [];

    /// <summary>The level of a pass or league that it belongs to.</summary>
    public int Level { get; init; }

    /// <summary>True for the golden side of a pass.</summary>
    public bool IsGolden { get; init; }

    /// <summary>What it hangs on: an advertisement's place such as "cspd#2", a task, a day of the calendar.</summary>
    public string Subject { get; set; } = "";

    /// <summary>When it is withdrawn; 0 means never.</summary>
    public long Expires { get; init; }
}
