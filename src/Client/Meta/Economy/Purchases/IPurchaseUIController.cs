namespace Client;

/// <summary>Where every screen buys.</summary>
public interface IPurchaseUIController
{
    void PurchaseItem(PurchaseUIArgs purchaseUIArgs);
}
