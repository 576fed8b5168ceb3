namespace Client;

/// <summary>Buys items, and knows the player's wallet and items.</summary>
public interface IPurchaseController
{
    int GetWalletDetails(string currencyType);
    bool IsItemPurchased(string itemId);
    void Purchase(PurchaseRequestArgs purchaseRequestArgs, string via = "");
}
