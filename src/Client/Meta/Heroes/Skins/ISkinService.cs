/*
 * Joins skin lookup, equipped skins and purchases behind one interface, through which
 * SkinSelectorScreen reaches the configuration and the inventory.
 */
namespace Client;

/// <summary>Gives access to the skins of heroes.</summary>
public interface ISkinService
{
    ISkinConfiguration Configuration { get; }
    ISkinInventory Inventory { get; }
    string GetEquippedSkinId(string baseId, IPlayerItemInventory? inventory);
    void Purchase(HeroSkinData data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null);
}
