namespace Client;

/// <summary>Anything that has a price.</summary>
public interface IPurchaseItem
{
    string Id { get; }
    string Description { get; }
    string Name { get; }

    /// <summary>
    /// How the item is sold: "c" for a consumable, "o" for an item sold once. Items of the store can also have "s" for a subscription, or "l" if they cost no
    /// real money. Empty for crates.
    /// </summary>
    string PurchaseItemType { get; }
    string Image { get; }

    /// <summary>Number of packs, usually 1. Each contains <see cref="PackContentQuantity"/>.</summary>
    int Quantity { get; }
    string DefaultCurrencyType { get; }
    double CurrentPrice { get; }
    bool IsInAppPurchase { get; }
    double GetCurrentPrice(string currencyType);

    /// <param name="checkAllCurrencies">True to look for a price in the currency even if a <see cref="StoreItem"/> is sold for real money.</param>
    string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false);

    /// <summary>Amount that a pack contains, such as 500 gold.</summary>
    int PackContentQuantity { get; }

    /// <summary>What the item is, such as a hat, a crate or gold.</summary>
    string ItemType { get; }
    string Rarity { get; }
    string ProductId { get; }
}
