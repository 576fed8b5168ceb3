namespace Tarsel.Analytics;

/// <summary>A level that the player has reached, with its rewards.</summary>
public record struct LevelupRequest
{
    public string LevelName;
    public string RewardName;
    public List<TransactionItem>? RecvdProds;
    public Dictionary<string, object?>? Parameters;
}
