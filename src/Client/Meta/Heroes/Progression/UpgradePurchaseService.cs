namespace Client;

/// <summary>Buys steps of a hero's path.</summary>
public sealed class UpgradePurchaseService(IPurchaseController controller, HeroSystemDataTracker? tracker, IHeroService heroes) : IItemPurchaseService<UpgradeTreeNodeData>
{
    public void Purchase(UpgradeTreeNodeData data, string heroId, string currencyTypeUsed, Action<PurchaseResponse>? callback, UIInteractionData? via = null) =>
        controller.Purchase(new PurchaseRequestArgs
        {
            itemName = data.ConfigElement.Header,
            item = data,
            currencyTypeUsed = currencyTypeUsed,
            via = via,
            callback = response =>
            {
                if (response.IsSuccess) OnBought(data, heroId);
                callback?.Invoke(response);
            },
        });

    void OnBought(UpgradeTreeNodeData data, string heroId)
    {
        heroes.CurrentHeroInventory?.Refresh();
        if (data.IsMajor && heroes.CurrentHeroInventory?.GetCurrentUpgradeLevel(heroId) is { } hero) tracker?.SetHeroUpgrade(hero.Configuration, hero.Configuration.Level);
    }
}
