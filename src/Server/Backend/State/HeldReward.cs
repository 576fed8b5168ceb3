namespace Server;

/// <summary>A reward that a player can claim.</summary>
public sealed class HeldReward
{
    public required string Id { get; init; }
    public required HeldFor For { get; init; }
    public List<Goods> Goods { get; init; } = [];

    /// <summary>The level of the season pass or the step of the trophy road to which the reward belongs.</summary>
    public int Level { get; init; }

    /// <summary>True for a golden reward of the season pass.</summary>
    public bool IsGolden { get; init; }

    /// <summary>What the reward belongs to: for example the place of a video ad, such as "cspd#2", or the id of a season pass.</summary>
    public string Subject { get; set; } = "";

    /// <summary>When the reward expires, in Unix seconds; 0 if never.</summary>
    public long Expires { get; init; }
}
