using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Something that a player can own, buy or win.</summary>
public class GameElement : IPurchaseItem
{
    /// <summary>Prices in US dollars for <see cref="PriceTier"/> 1, 2 and so on.</summary>
    static readonly double[] sTierPrices = [0.99, 1.99, 2.99, 4.99, 9.99, 19.99, 59.99, 99.99];

    VLVersion? mSupportedVersion;

    [JsonPropertyName(GameElementJsonFields.Id)] public virtual string Id { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.Type)] public string Type { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.Description)] public virtual string Description { get; set; } = "";

    /// <summary>Depends on the type, for example seconds for a speed-up. For items that are paid for with ads, the number of ads.</summary>
    [JsonPropertyName(GameElementJsonFields.Value)] public int Value { get; set; }

    /// <summary>Prices in the accepted currencies. The first one is the default price.</summary>
    [JsonPropertyName(GameElementJsonFields.Currencies)] public List<GameElementCurrency> Currencies { get; set; } = [];
    [JsonPropertyName(GameElementJsonFields.TokenCurrencies)] public List<GameElementCurrency> TokenCurrencies { get; set; } = [];
    [JsonPropertyName(GameElementJsonFields.IsConsumable)] public bool IsConsumable { get; set; }
    [JsonPropertyName(GameElementJsonFields.Rarity)] public virtual string Rarity { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.Tags)] public string Tag { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.Image)] public virtual string Image { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.ApplicableTo)] public List<string> ApplicableTo { get; set; } = [];
    [JsonPropertyName(GameElementJsonFields.UnlockConditions)] public List<JsonElement>? UnlockConditions { get; set; }

    /// <summary>Requirements for buying the item, despite the name.</summary>
    [JsonPropertyName(GameElementJsonFields.ShowConditions)] public List<JsonElement>? ShowConditions { get; set; }

    /// <summary>Oldest client version that supports the item; 0 if all do.</summary>
    [JsonPropertyName(GameElementJsonFields.Version)] public float VersionSupported { get; set; }

    /// <summary>Oldest client version that supports the item, with patch number. Takes precedence over <see cref="VersionSupported"/>.</summary>
    [JsonPropertyName(GameElementJsonFields.VersionString)] public string VersionInfoWithPatch { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.PriceTier)] public int PriceTier { get; set; }
    [JsonPropertyName(GameElementJsonFields.Quantity)] public virtual int Quantity { get; set; }
    [JsonPropertyName("nm")] public string ItemName { get; set; } = "";
    [JsonPropertyName("unl")] public string UnlockKey { get; set; } = "";
    [JsonPropertyName("ho")] public bool HasOfferCondition { get; set; }
    [JsonPropertyName("Name")] public virtual string Name { get; set; } = "";

    /// <summary>Id under which the pretend store sells the item. Empty for items of the catalogue, whose <see cref="StoreItem"/> has the id.</summary>
    [JsonIgnore] public virtual string ProductId { get; set; } = "";

    [JsonIgnore] public virtual string ItemType => Type;
    [JsonIgnore] public virtual int PackContentQuantity => Store.GetStoreItemById(Id)?.PackContentQuantity ?? 1;

    /// <summary>"c" for a consumable, "o" for an item sold once.</summary>
    [JsonIgnore] public virtual string PurchaseItemType => IsConsumable ? "c" : "o";
    [JsonIgnore] public List<JsonElement>? BuyConditions => ShowConditions;
    [JsonIgnore] public GameElementCurrency? DefaultCurrency => Currencies.FirstOrDefault();
    [JsonIgnore] public virtual string DefaultCurrencyType => DefaultCurrency?.Type ?? "";
    [JsonIgnore] public double DefaultPrice => DefaultCurrency?.Value ?? 0;
    [JsonIgnore] public virtual double CurrentPrice => DefaultPrice;
    [JsonIgnore] public string CurrentPriceStr => GameElementCurrency.RoundUp(DefaultPrice);
    [JsonIgnore] public virtual bool IsInAppPurchase => GameElementCurrencyType.IsRealMoney(DefaultCurrencyType);
    [JsonIgnore] public GameElementCurrency? IAPCurrency => In(GameElementCurrencyType.USD);
    [JsonIgnore] public bool CanBePurchaseViaInApp => Currencies.Exists(price => GameElementCurrencyType.IsRealMoney(price.Type));
    [JsonIgnore] public bool CanBePurchaseViaAds => GetAdCurrencyDetail() is not null;
    [JsonIgnore] public bool IsCustomCurrency => In(GameElementCurrencyType.CUSTOM) is not null;
    [JsonIgnore] public GameElementCurrency? GemCurrency => In(GameElementCurrencyType.Gem);
    [JsonIgnore] public int GemCurrencyValue => (int)Math.Ceiling(GemCurrency?.Value ?? 0);

    [JsonIgnore]
    public double PriceInUSD => DefaultCurrencyType == GameElementCurrencyType.USD ? DefaultPrice : sTierPrices.ElementAtOrDefault(PriceTier - 1);

    [JsonIgnore]
    public bool IsSupportedByClient
    {
        get
        {
            if (VersionInfoWithPatch == "") return VersionSupported == 0 || TarselBuildInfo.CurrentVersion >= VersionSupported;
            mSupportedVersion ??= new VLVersion(VersionInfoWithPatch);
            return TarselBuildInfo.Version.CompareTo(mSupportedVersion) >= 0;
        }
    }

    public GameElementCurrency? GetAdCurrencyDetail() => In(GameElementCurrencyType.Ad);
    public int GetTargetAdCount() => CanBePurchaseViaAds ? Value : 0;
    public virtual double GetCurrentPrice(string currencyType) => In(currencyType)?.Value ?? 0;

    /// <summary>The price in a currency, or the default price if there is none in that currency.</summary>
    /// <param name="checkAllCurrencies">Has no effect here. Only <see cref="StoreItem"/> uses it.</param>
    public virtual string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false) =>
        GameElementCurrency.RoundUp(In(currencyType)?.Value ?? DefaultPrice);

    GameElementCurrency? In(string currency) => Currencies.Find(price => price.Type == currency);
}
