using System.Text.Json.Serialization;

namespace Client;

/// <summary>A hat, skin, pet or emote of the wardrobe.</summary>
public sealed class PartInfo : Data
{
    const string kNone = "NONE", kNoPrice = "Rs 0";

    public string Id { get; set; } = "";
    /// <summary>Name of the skin in the figure's data that shows the item.</summary>
    public string Name { get; set; } = "";
    public string IconPath { get; set; } = "";
    public string? DisplayName { get; set; }
    /// <summary>True if the item is shown on the figure <see cref="AddressableKey"/>, false if on the plain one.</summary>
    public bool isAddressable { get; set; }
    public string AddressableKey { get; set; } = "";
    public string DefaultColorId { get; set; } = "";
    public string desc { get; set; } = "";
    public int sort { get; set; }

    /// <summary>True for a skin that includes a hat, so that no other hat can be worn with it.</summary>
    public bool IsCompletePack { get; set; }

    /// <summary>True if the wardrobe doesn't list the item.</summary>
    public bool IsHidden { get; set; }

    /// <summary>Modes for which the item was specially made; empty for ordinary items.</summary>
    public List<int> EventModes { get; set; } = [];

    public bool CanUseInGameEvent(int mode) => EventModes.Contains(mode);

    /// <summary>Term for the item's name. It is "NONE" if the name in the catalogue is missing or is "None".</summary>
    [JsonIgnore] public string ActualDisplayName => DisplayName is null or "None" ? kNone : DisplayName;
    [JsonIgnore] public GameElement? GetGameElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public StoreItem? GetStoreItem => Store.GetStoreItemById(Id);

    /// <summary>Requirements for unlocking the item; null if there are none.</summary>
    [JsonIgnore] public ItemUnlockCondition? UnlockCondition => GetGameElement?.UnlockConditions is { Count: > 0 } conditions ? new(conditions) : null;

    /// <summary>Requirements for buying the item; null if there are none.</summary>
    [JsonIgnore] public ItemUnlockCondition? LockCondition => GetGameElement?.BuyConditions is { Count: > 0 } conditions ? new(conditions) : null;
    [JsonIgnore] public bool HasUnlockConditions => UnlockCondition != null;
    [JsonIgnore] public bool HasBuyConditions => LockCondition != null;

    /// <summary>False if the catalogue excludes the item from sale. That is what IsOwnedValue says, despite its name.</summary>
    [JsonIgnore] public bool IsBuyConditionSatisfied => LockCondition is not { IsOwnedValue: true };

    /// <summary>True if the item is an in-app purchase, which is made in the pretend store.</summary>
    [JsonIgnore] public bool RequiresStorePurchase => GetGameElement?.IsInAppPurchase == true;
    [JsonIgnore]
    public string CurrentPriceStr
    {
        get
        {
            string? price = RequiresStorePurchase ? GetStoreItem?.CurrentPriceStr : GetGameElement?.CurrentPriceStr;
            return string.IsNullOrEmpty(price) ? kNoPrice : price;
        }
    }

    [JsonIgnore] public bool IsSupportedByClient => GetGameElement?.IsSupportedByClient == true;
    [JsonIgnore] public ItemRarity PartRarity => Client.Rarity.Parse(Rarity);
    [JsonIgnore] public string Rarity => GetGameElement?.Rarity is { Length: > 0 } rarity ? rarity : "free";
}
