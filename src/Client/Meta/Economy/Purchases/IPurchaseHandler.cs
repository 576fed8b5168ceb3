namespace Client;

/// <summary>One way to pay.</summary>
public interface IPurchaseHandler
{
    /// <summary>The request has its item; its callback is answered once.</summary>
    void Purchase(PurchaseRequestArgs args);
    PurchaseCheckStatus CanPurchase(IPurchaseItem item, string currencyTypeUsed);
}
