/*
 * Describes one shop tile, either read from JSON or built around a store item. Properties such as
 * sortId hold the tile's own values, while their capitalised counterparts ask GetStoreItem first
 * and fall back on those. GetStoreItem searches the store just for gold and gem packs, so an ad or
 * referral tile from JSON shows its own values.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A gold or gem tile of the shop. If the tile has a store item, that item's values are used instead of the tile's own.</summary>
public sealed class CurrencyStoreItem
{
    /// <summary>
    /// Set by the constructor or by the first lookup that finds something. After a failed lookup it
    /// stays null, and the next access searches again.
    /// </summary>
    StoreItem? storeItem;

    public CurrencyStoreItem() { }

    /// <summary>
    /// Copies no more than the id and type, since the capitalised getters read the rest from the
    /// store item.
    /// </summary>
    public CurrencyStoreItem(StoreItem storeItem)
    {
        this.storeItem = storeItem;
        Id = storeItem.Id;
        ItemType = storeItem.ItemType;
    }

    [JsonPropertyName("Id")] public string Id { get; set; } = "";
    [JsonPropertyName("itemType")] public string ItemType { get; set; } = "";
    [JsonPropertyName("nm")] public string name { get; set; } = "";
    [JsonPropertyName("ds")] public string description { get; set; } = "";
    [JsonPropertyName("img")] public string image { get; set; } = "";
    [JsonPropertyName("sort")] public int sortId { get; set; }
    [JsonPropertyName("isv")] public bool isvisible { get; set; }
    [JsonPropertyName("qty")] public int quantity { get; set; }
    [JsonPropertyName("cqty")] public int packContentQuantity { get; set; }
    [JsonPropertyName("ver")] public float VersionSupported { get; set; }

    [JsonIgnore] public string Name => GetStoreItem()?.Name ?? name;
    [JsonIgnore] public string Description => GetStoreItem()?.Description ?? description;
    [JsonIgnore] public string Image => GetStoreItem()?.Image ?? image;
    [JsonIgnore] public int SortId => GetStoreItem()?.SortId ?? sortId;
    [JsonIgnore] public bool IsVisible => GetStoreItem()?.IsVisible ?? isvisible;
    /// <summary>
    /// A 0 from the store item counts as a value: with 0 there and 50 in the tile, the result is 0.
    /// </summary>
    [JsonIgnore] public int Quantity => GetStoreItem()?.Quantity ?? quantity;
    [JsonIgnore] public int PackContentQuantity => GetStoreItem()?.PackContentQuantity ?? packContentQuantity;
    [JsonIgnore] public bool IsCurrencyItem => GetStoreItem() != null;
    [JsonIgnore] public bool HasOfferCondition => GetStoreItem() is { HasOfferCondition: true } or { IsOffer: true };
    [JsonIgnore] public string ItemIdToReplace => GetStoreItem()?.ItemIdToReplace ?? "";

    public StoreItem? GetStoreItem()
    {
        bool isPack = ItemType is StoreItemType.Coins or StoreItemType.Gem;
        if (isPack) storeItem ??= Store.GetStoreItemById(Id);
        return storeItem;
    }
}
