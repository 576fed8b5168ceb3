namespace Client;

/// <summary>Buys one kind of item for a hero.</summary>
public interface IItemPurchaseService<in T>
{
    void Purchase(T data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null);
}
