namespace Client;

/// <summary>Buys things and knows the purse.</summary>
public interface IPurchaseController
{
    int GetWalletDetails(string currencyType);
    bool IsItemPurchased(string itemId);
    void Purchase(PurchaseRequestArgs purchaseRequestArgs, string via = "");
}
