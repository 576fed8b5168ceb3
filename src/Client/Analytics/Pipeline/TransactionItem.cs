namespace Tarsel.Analytics;

/// <summary>An item or an amount of a currency in a transaction.</summary>
public readonly record struct TransactionItem(string name, string type, float amount, bool isCurrency = false, bool isRealCurrency = false)
{
    public static TransactionItem GetTransactionItem(string name, string type, float amount) => new(name, type, amount);
    public static TransactionItem GetTransactionCurrency(string name, string type, float amount, bool isReal = false) =>
        new(name, type, amount, isCurrency: true, isRealCurrency: isReal);
}
