using System.Text.Json.Serialization;

namespace Client;

/// <summary>A crate as described to players. The server decides what is really in it.</summary>
public sealed class CrateData : CustomCrateOfferData, IPurchaseItem
{
    GameElement? element;

    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";
    [JsonPropertyName("itp")] public string[] ItemTypesInCrate { get; set; } = [];
    [JsonPropertyName("hcd")] public Dictionary<string, int> HighChanceDistribution { get; set; } = [];
    [JsonPropertyName("gmc")] public int GemsCount { get; set; }
    [JsonPropertyName("ckc")] public int CrateKeyCount { get; set; }
    [JsonPropertyName("ti")] public bool trophyImmunity { get; set; }
    [JsonPropertyName("dc")] public bool AllowAutoDuplicateConvert { get; set; }
    [JsonPropertyName("ctsk")] public string CrateTaskId { get; set; } = "";
    [JsonPropertyName("ctyp")] public int Type { get; set; }
    [JsonPropertyName("ProductId")] public string ProductId { get; set; } = "";
    [JsonPropertyName("isv")] public bool IsVisibleInStore { get; set; } = true;
    [JsonPropertyName("ck")] public string CrateKeyId { get; set; } = KnownItems.CrateKey;
    [JsonPropertyName("hList")] public string[] HeroList { get; set; } = [];

    [JsonIgnore] public GameElement? ItemElement => element ??= GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string DefaultCurrencyType => ItemElement?.DefaultCurrencyType ?? GameElementCurrencyType.Gold;

    /// <summary>Price without the player's discount.</summary>
    [JsonIgnore] public double CurrentPrice => ItemElement?.CurrentPrice ?? 0;

    /// <summary><see cref="CurrentPrice"/> minus the player's discount.</summary>
    [JsonIgnore] public double DiscountedPrice => GetDiscountedPrice(DefaultCurrencyType);

    [JsonIgnore] public string Rarity => ItemElement?.Rarity ?? Client.Rarity.Free;
    [JsonIgnore] public string ItemType => ItemElement?.Type ?? "crate";
    [JsonIgnore] public string PurchaseItemType => "";
    [JsonIgnore] public bool IsInAppPurchase => ItemElement?.IsInAppPurchase ?? false;
    [JsonIgnore] public bool HasOffer => ItemElement?.HasOfferCondition ?? false;
    [JsonIgnore] public int Quantity => 1;
    [JsonIgnore] public int PackContentQuantity => 1;
    [JsonIgnore] public bool IsSupportedByClient => ItemElement?.IsSupportedByClient ?? true;

    /// <summary>Price in a currency, minus the player's discount. The discount applies to gold and gems, but not to keys.</summary>
    public double GetDiscountedPrice(string currencyType)
    {
        double price = ItemElement?.GetCurrentPrice(currencyType) ?? 0;
        bool hasDiscount = currencyType is GameElementCurrencyType.Gold or GameElementCurrencyType.Gem;
        return hasDiscount ? CrateDiscount.Reduce(price) : price;
    }

    /// <summary>The price that a purchase charges, so the discount is subtracted.</summary>
    double IPurchaseItem.GetCurrentPrice(string currencyType) => GetDiscountedPrice(currencyType);

    /// <summary>Price in a currency, without the player's discount. The shop shows it crossed out beside the discounted one.</summary>
    public string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false) =>
        ItemElement?.GetCurrentPriceAsString(currencyType, checkAllCurrencies) ?? "0";
}
