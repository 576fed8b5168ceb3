namespace Client;

/// <summary>Lets screens sell items, with all the dialogs that a purchase needs.</summary>
public interface IPurchaseUIController
{
    void PurchaseItem(PurchaseUIArgs purchaseUIArgs);
}
