namespace Client;

/// <summary>Handles purchases for one way to pay.</summary>
public interface IPurchaseHandler
{
    /// <summary>Buys the request's <c>item</c>, which must not be null. Calls the request's callback once.</summary>
    void Purchase(PurchaseRequestArgs args);
    PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed);
}
