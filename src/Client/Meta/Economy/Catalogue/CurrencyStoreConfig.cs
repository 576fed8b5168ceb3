using System.Text.Json.Serialization;

namespace Client;

/// <summary>The shop's tiles for gold and gems: first one that gives some for free, then the packs of the store.</summary>
public sealed class CurrencyStoreConfig
{
    public const string JSONFileName = "jsons/zor_gcstore", RootKey = "zor_gcstore";

    static CurrencyStoreConfig? sInstance;

    [JsonPropertyName("mgem")] public int MaxGemPacksToDisplay { get; set; } = 6;
    [JsonPropertyName("mgold")] public int MaxGoldPacksToDisplay { get; set; } = 4;
    [JsonPropertyName("gold")] public List<CurrencyStoreItem>? GoldItems { get; set; }
    [JsonPropertyName("gem")] public List<CurrencyStoreItem>? GemItems { get; set; }

    public static CurrencyStoreConfig GetInstance() => sInstance ??= ConfigFile.Read<CurrencyStoreConfig>(JSONFileName);

    /// <summary>Reads the configuration into this instance, so that everything that refers to it sees the new tiles.</summary>
    public void Load()
    {
        var file = ConfigFile.Read<CurrencyStoreConfig>(JSONFileName);
        GoldItems = file.GoldItems;
        GemItems = file.GemItems;
        MaxGemPacksToDisplay = file.MaxGemPacksToDisplay;
        MaxGoldPacksToDisplay = file.MaxGoldPacksToDisplay;
    }

    public void Refresh() => Load();

    public CurrencyStoreItem? GetStoreItemWithType(string currencyType, string itemType)
    {
        var tiles = currencyType == StoreItemType.Coins ? GoldItems : GemItems;
        return tiles?.Find(item => item.ItemType == itemType);
    }

    /// <param name="itemType">The currency that the tiles give: gold or gems.</param>
    public List<CurrencyStoreItem> GetStoreItems(string itemType)
    {
        var packs = Store.GetStoreVisibleItems(itemType).Select(pack => new CurrencyStoreItem(pack)).OrderBy(tile => tile.SortId);
        return FreeTile(itemType) is { } free ? [free, .. packs] : [.. packs];
    }

    CurrencyStoreItem? FreeTile(string currency)
    {
        if (currency != StoreItemType.Coins) return GetStoreItemWithType(currency, ItemTypes.Referral);
        var adTile = GetStoreItemWithType(currency, ItemTypes.Ad);
        bool isShown = adTile is { isvisible: true } && AdManager.GetInstance().IsAdsEnabled;
        return isShown ? adTile : null;
    }
}
