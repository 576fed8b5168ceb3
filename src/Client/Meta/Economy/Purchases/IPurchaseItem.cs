namespace Client;

/// <summary>Anything that has a price.</summary>
public interface IPurchaseItem
{
    string Id { get; }
    string Description { get; }
    string Name { get; }
    string PurchaseItemType { get; }
    string Image { get; }
    int Quantity { get; }
    string DefaultCurrencyType { get; }
    double CurrentPrice { get; }
    bool IsInAppPurchase { get; }
    double GetCurrentPrice(string currencyType);
    string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false);
    int PackContentQuantity { get; }
    string ItemType { get; }
    string Rarity { get; }
    string ProductId { get; }
}
