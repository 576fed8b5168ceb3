using System.Text.Json.Serialization;

namespace Client;

/// <summary>A hat, a costume or a pet of the wardrobe.</summary>
public sealed class PartInfo : Data
{
    const string kNone = "NONE", kNoPrice = "Rs 0";

    public string Id { get; set; } = "";
    /// <summary>Its skin in the figure.</summary>
    public string Name { get; set; } = "";
    public string IconPath { get; set; } = "";
    public string? DisplayName { get; set; }
    /// <summary>It has a figure of its own, under <see cref="AddressableKey"/>.</summary>
    public bool isAddressable { get; set; }
    public string AddressableKey { get; set; } = "";
    public string DefaultColorId { get; set; } = "";
    public string desc { get; set; } = "";
    public int sort { get; set; }

    /// <summary>A costume with its own headwear: no hat goes with it.</summary>
    public bool IsCompletePack { get; set; }

    /// <summary>Not on the shelves.</summary>
    public bool IsHidden { get; set; }

    /// <summary>Only for matches of these modes; none: for all.</summary>
    public List<int> EventModes { get; set; } = [];

    public bool CanUseInGameEvent(int mode) => EventModes.Contains(mode);

    [JsonIgnore] public string ActualDisplayName => DisplayName is null or "None" ? kNone : DisplayName;
    [JsonIgnore] public GameElement? GetGameElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public StoreItem? GetStoreItem => Store.GetStoreItemById(Id);

    /// <summary>What opens it.</summary>
    [JsonIgnore] public ItemUnlockCondition? UnlockCondition => GetGameElement?.UnlockConditions is { Count: > 0 } conditions ? new(conditions) : null;

    /// <summary>What keeps it from being sold.</summary>
    [JsonIgnore] public ItemUnlockCondition? LockCondition => GetGameElement?.BuyConditions is { Count: > 0 } conditions ? new(conditions) : null;
    [JsonIgnore] public bool HasUnlockConditions => UnlockCondition != null;
    [JsonIgnore] public bool HasBuyConditions => LockCondition != null;
    [JsonIgnore] public bool IsBuyConditionSatisfied => LockCondition is not { IsOwnedValue: true };

    /// <summary>It costs real money.</summary>
    [JsonIgnore] public bool RequiresStorePurchase => GetGameElement?.IsInAppPurchase == true;
    [JsonIgnore]
    public string CurrentPriceStr =>
        (RequiresStorePurchase ? GetStoreItem?.CurrentPriceStr : GetGameElement?.CurrentPriceStr) is { Length: > 0 } price ? price : kNoPrice;
    [JsonIgnore] public bool IsSupportedByClient => GetGameElement?.IsSupportedByClient == true;
    [JsonIgnore] public ItemRarity PartRarity => Client.Rarity.Parse(Rarity);
    [JsonIgnore] public string Rarity => GetGameElement?.Rarity is { Length: > 0 } rarity ? rarity : "free";
}
