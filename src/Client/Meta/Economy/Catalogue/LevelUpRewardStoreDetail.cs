/*
 * Combines three sources for one reward id: the store, the item catalogue and the feature data of
 * the game configuration. Lookups are repeated on every access, so the values follow a reload.
 * Where a source doesn't know the id, the properties fall back on another source or a default.
 */
using Protocol.Rooms;
using QZ.Core.Maps;
using static Client.GameFeatureData;

namespace Client;

/// <summary>Store and catalogue details of a level-up reward.</summary>
public readonly record struct LevelUpRewardStoreDetail(string rewardId, int level)
{
    const string kNoPrice = "Rs 0";

    public bool RequiresStorePurchase => GetStoreItem() is { IsInAppPurchase: true };
    /// <summary>
    /// False if the store doesn't have the reward, even if the catalogue does.
    /// </summary>
    public bool IsSupportedByClient => GetStoreItem() is { IsSupportedByClient: true };

    public string CurrentPriceAsString
    {
        get
        {
            // The store's price counts only for real money. Otherwise a catalogue price of 49.2
            // gives "50", an item without prices gives "0", and an id missing from the catalogue
            // gives kNoPrice.
            string? price = RequiresStorePurchase ? GetStoreItem()?.CurrentPriceStr : GetGameElement()?.CurrentPriceStr;
            return price ?? kNoPrice;
        }
    }

    /// <summary>
    /// An empty rarity is treated like a missing item.
    /// </summary>
    public string Rarity => GetGameElement()?.Rarity is { Length: > 0 } rarity ? rarity : Client.Rarity.Free;
    public string PurchaseCurrencyType => GetStoreItem()?.DefaultCurrencyType ?? GameElementCurrencyType.Gold;

    /// <summary>Display name. Modes and maps have the same name as in the menus.</summary>
    public string Name => Feature switch
    {
        { type: kMode } mode => QZ_UtilityClass.ToTitleCase(QZ_UtilityClass.GetModeName((GameMode)mode.valueAsInt)),
        { type: kMap } map => QZ_UtilityClass.ToTitleCase(QZ_UtilityClass.GetLocaliziedMapName((GameMap)map.valueAsInt)),
        _ => ScriptLocalization.Get(GetStoreItem()?.Name ?? GetGameElement()?.ItemName),
    };

    public string Type => GetGameElement()?.Type ?? "";

    public string TypeName => Feature?.type switch
    {
        kMode => QZ_UI_Screen_Strings.GAME_MODE,
        kMap => QZ_UI_Screen_Strings.MAP,
        _ => ItemTypeName,
    };

    /// <summary>
    /// Other types, including the empty one of an unknown id, are named as lobby props by their
    /// sort type.
    /// </summary>
    string ItemTypeName => Type switch
    {
        StoreItemType.Emote => ScriptLocalization.Get("EMOTES"),
        StoreItemType.Hat or StoreItemType.Skin or StoreItemType.Pet or "pod" or "frame" => ScriptLocalization.Get(Type.ToUpperInvariant()),
        _ => LobbyPropManager.Instance.GetPropTypeNameFor(LobbyPropManager.Instance.GetLobbyPropInfoFor(rewardId)?.SortType),
    };

    /// <summary>
    /// Null without configuration data, in which case Name and TypeName describe the reward as an
    /// ordinary item.
    /// </summary>
    Feature? Feature => GameManager.GetInstance().configData?.featureData.GetFeatureDataForId(rewardId);

    public GameElement? GetGameElement() => GameElementManager.GetGameElementById(rewardId);
    public StoreItem? GetStoreItem() => Store.GetStoreItemById(rewardId);
}
