/*
 * Joins a tree element, its kind and its resolved mods into one item that can be handed to the
 * purchase controller. HeroProgression makes a new node on each lookup, so the two state flags
 * belong to that node alone and start as false. They are filled in only while a progression path
 * is built; prices are read from the tree element on demand.
 */
namespace Client;

/// <summary>An upgrade on a hero's path, and whether it is unlocked or owned.</summary>
public sealed class UpgradeTreeNodeData(UpgradeTreeElement treeElement, HeroProgressionConfig configElement, List<Mod>? mods) : IPurchaseItem
{
    const string kConsumable = "c", kUpgrade = "Upgrade";

    public UpgradeTreeElement TreeElement { get; } = treeElement;
    public HeroProgressionConfig ConfigElement { get; } = configElement;
    public List<Mod>? Mods { get; } = mods;
    /// <summary>
    /// Also set on the neighbour nodes of a path step, which are separate objects from the steps
    /// themselves and keep IsOwned false.
    /// </summary>
    public bool IsUnLocked { get; set; }
    public bool IsOwned { get; set; }

    public bool IsMajor => ConfigElement.IsMajor;
    /// <summary>
    /// Null for a missing list and for an empty one alike.
    /// </summary>
    public Mod? FirstMod => Mods is [var first, ..] ? first : null;

    public string Id => TreeElement.Id;
    public string BaseUpgradeId => TreeElement.UpgradeId;
    public string Name => FirstMod?.Header ?? ConfigElement.Header;
    public string Description => "";
    public string Image => "";
    public string Rarity => "";
    public string ProductId => "";
    public string PurchaseItemType => kConsumable;
    public string ItemType => kUpgrade;
    public int Quantity => 1;
    public int PackContentQuantity => 0;
    /// <summary>
    /// The first listed price is the default: with Gold 100 before Gem 5, CurrentPrice is 100.
    /// </summary>
    public GameElementCurrency? RequiredCurrency => TreeElement.DefaultCurrency;
    public string DefaultCurrencyType => RequiredCurrency?.Type ?? GameElementCurrencyType.Gold;
    public double CurrentPrice => RequiredCurrency?.Value ?? 0;
    public bool IsInAppPurchase => GameElementCurrencyType.IsRealMoney(DefaultCurrencyType);

    /// <summary>
    /// Gives 0 for a currency that the upgrade doesn't list, so 0 alone doesn't mean that it is
    /// free.
    /// </summary>
    public double GetCurrentPrice(string currencyType) => TreeElement.GetCurrencyForType(currencyType)?.Value ?? 0;

    /// <param name="checkAllCurrencies">Has no effect here. Only <see cref="StoreItem"/> uses it.</param>
    public string GetCurrentPriceAsString(string currencyType, bool checkAllCurrencies = false) =>
        GameElementCurrency.RoundUp(GetCurrentPrice(currencyType));
}
