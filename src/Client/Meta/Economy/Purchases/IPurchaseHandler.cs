namespace Client;

/// <summary>Handles purchases for one way to pay.</summary>
public interface IPurchaseHandler
{
    /// <summary>Buys the item of the request, which must be set. The request's callback is called once.</summary>
    void Purchase(PurchaseRequestArgs args);
    PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed);
}
