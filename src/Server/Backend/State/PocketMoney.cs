namespace Server;

/// <summary>What a player can spend in the pretend store, and what they have paid there.</summary>
public sealed class PocketMoney
{
    public int Cents { get; set; }

    /// <summary>Time in Unix seconds from which the next pocket money is counted; 0 before the first.</summary>
    public long Since { get; set; }

    public List<PaidOrder> Orders { get; init; } = [];
}
