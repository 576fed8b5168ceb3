/*
 * Wraps the skin's id and name, the currency and the callback in a request for the purchase
 * controller, so the result reaches the caller directly through that callback.
 */
namespace Client;

/// <summary>Buys skins.</summary>
public sealed class SkinPurchaseService(IPurchaseController purchaseController) : IItemPurchaseService<HeroSkinData>
{
    public void Purchase(HeroSkinData data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null) =>
        purchaseController.Purchase(new PurchaseRequestArgs
        {
            itemId = data.Id,
            itemName = data.Name,
            currencyTypeUsed = currencyTypeUsed,
            callback = callback,
            via = via,
        });
}
