using System.Text.Json.Serialization;

namespace Client;

/// <summary>All items for sale, in the order of their file.</summary>
public sealed class Store
{
    public const string ResourceName = StoreItemJSONFields.JSONFileName;

    const string kConsumable = "c", kOneTime = "o", kSubscription = "s", kLocal = "l";

    static Store? _instance;
    static List<StoreProduct> _Products = [];

    [JsonPropertyName(StoreItemJSONFields.RootKey)] public StoreItem[] StoreItems { get; set; } = [];

    /// <summary>Items of the kinds that are sold for real money, without those that are free.</summary>
    public static List<StoreItem> InAppItems => Where(item => IsBilled(item) && item.CurrentPrice > 0);
    public static List<StoreItem> LocalItems => Where(item => item.PurchaseItemType == kLocal);
    public static List<StoreItem> AllItemsSupported => Where(item => item.IsSupportedByClient);

    public static Store GetInstance() => _instance ??= ConfigFile.Read<Store>(ResourceName);

    public void Reload()
    {
        StoreItems = ConfigFile.Read<Store>(ResourceName).StoreItems;
        UpdateStoreItems(_Products);
    }

    /// <summary>Assigns each product of the pretend store to the items with its product id.</summary>
    public static void UpdateStoreItems(List<StoreProduct> products)
    {
        _Products = products;
        foreach (var product in products)
            foreach (var item in Where(item => item.AndroidProductId == product.Id))
                item.IapProduct = product;
    }

    public static StoreItem? GetStoreItemById(string id) => First(item => item.Id == id);
    public static StoreItem? GetStoreItemByGameElementId(string id) => First(item => item.Id == id && item.GameElement != null);
    public static StoreItem? GetStoreItemByProductId(string identifier) => First(item => item.AndroidProductId == identifier);
    public static List<StoreItem> GetStoreItems(string itemType) => Where(item => item.ItemType == itemType);
    public static List<StoreItem> GetStoreItems(string itemType, string purchaseItemType) =>
        Where(item => item.ItemType == itemType && item.PurchaseItemType == purchaseItemType);
    public static List<StoreItem> GetOneTimeItems() => Where(item => item.PurchaseItemType == kOneTime);

    /// <summary>Items of a type whose price is in real money.</summary>
    /// <param name="showItemsVisibleInStore">True to leave out hidden items.</param>
    public static List<StoreItem> GetIAPItems(string itemType, bool showItemsVisibleInStore) =>
        Where(item => item.ItemType == itemType && item.IsInAppPurchase && (item.IsVisible || !showItemsVisibleInStore));

    /// <param name="itemType">Null or empty for items of all types.</param>
    public static List<StoreItem> GetInAppItems(string? itemType) => Where(item => IsBilled(item) && IsOf(item, itemType));

    /// <inheritdoc cref="GetInAppItems"/>
    public static List<StoreItem> GetStoreVisibleInAppItems(string? itemType) => GetInAppItems(itemType).FindAll(item => item.IsVisible);

    /// <inheritdoc cref="GetInAppItems"/>
    public static List<StoreItem> GetStoreVisibleItems(string? itemType) =>
        Where(item => item.IsVisible && (IsBilled(item) || item.PurchaseItemType == kLocal) && IsOf(item, itemType));

    public static List<StoreItem> GetGameCurrencyItems(string itemType) => Where(item => item.ItemType == itemType && IsPaidFromWallet(item));
    public static List<StoreItem> GetPurchasableGameCurrencyItems(string itemType) =>
        Where(item => item.ItemType == itemType && (IsPaidFromWallet(item) || item.IsInAppPurchase));
    public static List<StoreItem> GetCustomizeStoreItems() => Where(item => item.IsWearable);
    public static List<StoreItem> GetCustomizeStoreItems(string itemType) => GetStoreItems(itemType);
    public static List<StoreItem> GetCustomizeStoreFreeItems() => GetCustomizeStoreItems().FindAll(item => item.DefaultPrice == 0);

    /// <summary>All items of a type that aren't free, shuffled.</summary>
    public static List<StoreItem> GetCustomizeStorePaidItems(string itemType) =>
        Util.Shuffle(GetCustomizeStoreItems(itemType).FindAll(item => item.DefaultPrice > 0));

    /// <summary>The first pack that contains at least the required amount.</summary>
    public StoreItem? GetGameCurrencyStoreItemForRequiredAmount(string itemType, int amountRequired) =>
        Array.Find(StoreItems, item => item.ItemType == itemType && item.PackContentQuantity >= amountRequired);

    public StoreItem? GetIAPPurchaseItemForRequiredAmount(string itemType, int amountRequired) =>
        GetGameCurrencyStoreItemForRequiredAmount(itemType, amountRequired);

    /// <summary>Despite its name, returns the most expensive pack that the player can afford.</summary>
    public StoreItem? GetLowestPricePack(string itemType, int amountOwned) =>
        StoreItems.Where(item => item.ItemType == itemType && item.CurrentPrice <= amountOwned).MaxBy(item => item.CurrentPrice);

    static StoreItem? First(Predicate<StoreItem> isMatch) => Array.Find(GetInstance().StoreItems, isMatch);
    static List<StoreItem> Where(Predicate<StoreItem> isMatch) => [.. Array.FindAll(GetInstance().StoreItems, isMatch)];

    /// <summary>Whether items of this kind are sold for real money. <see cref="StoreItem.IsInAppPurchase"/> goes by the item's price instead.</summary>
    static bool IsBilled(StoreItem item) => item.PurchaseItemType is kConsumable or kOneTime or kSubscription;
    static bool IsOf(StoreItem item, string? itemType) => string.IsNullOrEmpty(itemType) || item.ItemType == itemType;
    static bool IsPaidFromWallet(StoreItem item) => item.DefaultCurrencyType is GameElementCurrencyType.Gem or GameElementCurrencyType.Gold;
}
