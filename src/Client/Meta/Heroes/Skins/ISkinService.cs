namespace Client;

/// <summary>Everything about the other looks of heroes.</summary>
public interface ISkinService
{
    ISkinConfiguration Configuration { get; }
    ISkinInventory Inventory { get; }
    string GetEquippedSkinId(string baseId, IPlayerItemInventory? inventory);
    void Purchase(HeroSkinData data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null);
}
