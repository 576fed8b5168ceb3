/*
 * Creates the skin configuration, the inventory and the purchase service, and passes calls on to
 * them. The constructor loads the skin list before it builds the inventory, which looks up
 * equipped skins in that same configuration.
 */
namespace Client;

/// <summary>Gives access to the skins of heroes, and sells them.</summary>
public sealed class SkinManager : ISkinService, IItemPurchaseService<HeroSkinData>
{
    readonly HeroSystemDataTracker? dataTracker;
    readonly SkinPurchaseService purchaseService;

    public SkinManager(IPurchaseController purchaseController, HeroSystemDataTracker? dataTracker)
    {
        this.dataTracker = dataTracker;
        Configuration = new SkinDataLoader(new HeroSkinCollectionData());
        Configuration.LoadSkins();
        Inventory = new SkinInventory(Configuration, dataTracker);
        purchaseService = new SkinPurchaseService(purchaseController);
    }

    public ISkinConfiguration Configuration { get; }
    public ISkinInventory Inventory { get; }

    /// <summary>
    /// Asks the inventory passed in, not the Inventory property; a missing inventory or a null id
    /// gives an empty string.
    /// </summary>
    public string GetEquippedSkinId(string baseId, IPlayerItemInventory? inventory) => inventory?.GetEquippedSkinId(baseId) ?? "";

    public void Purchase(HeroSkinData data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null) =>
        purchaseService.Purchase(data, heroId, currencyTypeUsed, response =>
        {
            // Only a successful purchase is tracked, and before the callback, which may go on to
            // equip the skin.
            if (response.IsSuccess) dataTracker?.SetHeroSkinData(data);
            callback?.Invoke(response);
        }, via);
}
