namespace Tarsel.Analytics;

/// <summary>Goods that changed hands: what for, what was given, what was got.</summary>
public record struct TransactionArgs
{
    public string transactionName;

    /// <summary>"IG" for gifts and what game currency bought, "PURCHASE" for real money.</summary>
    public string transactionType;
    public string? transactionId;
    public string? requestId;
    public List<TransactionItem>? SpentProds;
    public List<TransactionItem>? RecvdProds;
    public Dictionary<string, object?>? parameters;
}
