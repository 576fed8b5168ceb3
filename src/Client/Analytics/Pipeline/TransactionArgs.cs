namespace Tarsel.Analytics;

/// <summary>A transaction: its kind, what was spent and what was received.</summary>
public record struct TransactionArgs
{
    public string transactionName;

    /// <summary>"IG" for rewards and purchases with game currency, "PURCHASE" for real money. Some ads have a type such as "DOUBLE_GAMEEND".</summary>
    public string transactionType;
    public string? transactionId;
    public string? requestId;
    public List<TransactionItem>? SpentProds;
    public List<TransactionItem>? RecvdProds;
    public Dictionary<string, object?>? parameters;
}
