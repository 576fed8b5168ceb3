using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>An item of the store. If the catalogue has a price for it, that is the default price.</summary>
public sealed class StoreItem : IPurchaseItem
{
    const string kRupee = "₹";
    const double kLowestTierPrice = 0.99;

    [JsonPropertyName("id")] public string Id { get; set; } = "";

    /// <summary>"c" for a consumable, "o" for an item sold once, "s" for a subscription, "l" if it costs no real money.</summary>
    [JsonPropertyName("tp")] public string PurchaseItemType { get; set; } = "";
    [JsonPropertyName("itemType")] public string ItemType { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";
    [JsonPropertyName("sort")] public int SortId { get; set; }
    [JsonPropertyName("tag")] public string TagString { get; set; } = "";
    [JsonPropertyName("tag_color")] public string TagColor { get; set; } = "";
    [JsonPropertyName("ds")] public string ActualDescription { get; set; } = "";
    [JsonPropertyName("pid")] public string AndroidProductId { get; set; } = "";
    [JsonPropertyName("pid_ios")] public string IOSProductId { get; set; } = "";
    [JsonPropertyName("ver")] public float VersionSupported { get; set; }
    [JsonPropertyName("bonus")] public float BonusPercent { get; set; }
    [JsonPropertyName("cdis")] public float CurrencyDiscountPercent { get; set; }
    [JsonPropertyName("ds_loc")] public string DescriptionLoc { get; set; } = "";
    [JsonPropertyName("ho")] public bool HasOfferCondition { get; set; }
    [JsonPropertyName("rid")] public string ItemIdToReplace { get; set; } = "";
    [JsonPropertyName("co")] public List<GameElementCurrency> Currencies { get; set; } = [];
    [JsonPropertyName("isv")] public bool IsVisible { get; set; }
    [JsonPropertyName("tier")] public int PriceTier { get; set; }
    [JsonPropertyName("itag")] public int ItemTagValue { get; set; }
    [JsonPropertyName("qty")] public int Quantity { get; set; }
    [JsonPropertyName("cqty")] public int PackContentQuantity { get; set; }

    /// <summary>The pretend store's product for this item; null if there is none or the store hasn't responded yet.</summary>
    [JsonIgnore] public StoreProduct? IapProduct { get; set; }

    [JsonIgnore] public GameElement? GameElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string Description => DescriptionLoc.Length > 0 ? ScriptLocalization.Get(DescriptionLoc) : ActualDescription;
    [JsonIgnore] public string ProductId => AndroidProductId;
    [JsonIgnore] public List<JsonElement>? UnlockConditions => GameElement?.UnlockConditions;
    [JsonIgnore] public List<JsonElement>? BuyConditions => GameElement?.BuyConditions;

    /// <summary>The first price in the store's own list. It is only the default price if the catalogue has none.</summary>
    [JsonIgnore] public GameElementCurrency? DefaultCurrency => Currencies.FirstOrDefault();
    [JsonIgnore] public double DefaultPrice => UsualPrice?.Value ?? 0;
    [JsonIgnore] public string DefaultCurrencyType => UsualPrice?.Type ?? "";
    [JsonIgnore] public GameElementCurrency? GemCurrency => PriceIn(Currencies, Gem);
    [JsonIgnore] public int GemCurrencyValue => (int)Math.Ceiling(GemCurrency?.Value ?? 0);
    [JsonIgnore] public bool IsInAppPurchase => IsRealMoney(DefaultCurrencyType);
    [JsonIgnore] public bool IsCoin => ItemType == StoreItemType.Coins;
    [JsonIgnore] public bool IsOffer => ItemType == StoreItemType.Offer;
    [JsonIgnore] public bool HasSaleTag => TagString.Length > 0;
    [JsonIgnore] public ItemTagType ItemTag => (ItemTagType)ItemTagValue;
    [JsonIgnore] public double CurrentPrice => DefaultPrice;
    [JsonIgnore] public string CurrentPriceStr => IsInAppPurchase ? RealPrice : GameElementCurrency.RoundUp(DefaultPrice);

    /// <summary>Currency of a price in real money. Always INR for items that cost gold or gems.</summary>
    [JsonIgnore] public string CurrencyCode => IsInAppPurchase ? DefaultCurrencyType : INR;
    [JsonIgnore] public string CurrencySymbol => CurrencyCode == INR ? kRupee : "$";
    [JsonIgnore] public string Rarity => GameElement?.Rarity ?? Client.Rarity.Common;
    [JsonIgnore] public double PriceInUSD => GameElement?.PriceInUSD ?? kLowestTierPrice;
    [JsonIgnore] public string ItemTypeName => IsWearable ? ItemType.ToUpperInvariant() : ItemType;
    [JsonIgnore] public bool IsSupportedByClient => VersionSupported == 0 || TarselBuildInfo.CurrentVersion >= VersionSupported;

    internal bool IsWearable => ItemType is StoreItemType.Hat or StoreItemType.Skin or StoreItemType.Pet;

    /// <summary>The catalogue's prices; those of the store's own list if the catalogue has none.</summary>
    List<GameElementCurrency> UsualPrices => GameElement is { Currencies.Count: > 0 } element ? element.Currencies : Currencies;
    GameElementCurrency? UsualPrice => UsualPrices.FirstOrDefault();
    string RealPrice => string.Create(CultureInfo.InvariantCulture, $"{CurrencySymbol}{DefaultPrice:0.##}");

    public GameElementCurrency? GetAdCurrencyDetail() => PriceIn(Currencies, Ad);
    public GameElementCurrency? GetIAPCurrencyDetail() => PriceIn(Currencies, USD);

    /// <summary>
    /// The price in a currency, or the default price if the store's own list has none in that currency. Other prices of the catalogue are ignored.
    /// </summary>
    public double GetCurrentPrice(string currencyType) => PriceIn(Currencies, currencyType)?.Value ?? DefaultPrice;
    public string GetAnalyticsKeyForItemType() => IsWearable ? QZ_UtilityClass.ToTitleCase(ItemType) : ItemType;

    /// <param name="checkAllCurrencies">True to look for a price in the currency even if the item is sold for real money.</param>
    public string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false)
    {
        bool isRealMoney = (IsInAppPurchase && !checkAllCurrencies) || currencyType == USD;
        if (isRealMoney) return RealPrice;
        return GameElementCurrency.RoundUp(PriceIn(UsualPrices, currencyType)?.Value ?? DefaultPrice);
    }

    static GameElementCurrency? PriceIn(List<GameElementCurrency> prices, string currency) => prices.Find(price => price.Type == currency);
}
