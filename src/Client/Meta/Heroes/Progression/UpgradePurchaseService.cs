/*
 * Sends hero upgrades to the purchase controller and does the follow-up once a response reports
 * success. Purchase wraps the caller's callback, so OnBought runs first and the caller then finds
 * the inventory already told to refresh. A failed response skips OnBought but still reaches the
 * callback.
 */
using Tarsel.Analytics;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Buys upgrades of heroes, and reports them to analytics. New levels are also reported to <see cref="HeroSystemDataTracker"/>.</summary>
public sealed class UpgradePurchaseService(IPurchaseController controller,
    HeroSystemDataTracker? tracker, IHeroService heroes) : IItemPurchaseService<UpgradeTreeNodeData>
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
                if (response.IsSuccess) OnBought(data, heroId, currencyTypeUsed);
                callback?.Invoke(response);
            },
        });

    void OnBought(UpgradeTreeNodeData data, string heroId, string currency)
    {
        // Comes before the level is read, because the events and the tracker below should describe
        // the hero after the purchase.
        heroes.CurrentHeroInventory?.Refresh();
        // Without a current level nothing is logged or tracked, yet the caller's callback still
        // runs.
        if (heroes.CurrentHeroInventory?.GetCurrentUpgradeLevel(heroId) is not { } hero) return;
        var analytics = GameAnalyticsEventTracker.Instance;
        analytics.LogEventWithBasicParameters("heroLevelup", heroes.GetAnalyticsParametersForHero(hero, includeStats: true));
        // The amount is the price in the currency actually used, 0 if the upgrade lists none in
        // it. Math.Round takes halves to the even number, so 2.5 is logged as 2 and 3.5 as 4.
        analytics.LogTransaction(new TransactionArgs
        {
            transactionName = GameAnalyticsEventTracker.IGPTransaction,
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = [new(name: currency, type: currency, amount: (float)Math.Round(data.GetCurrentPrice(currency)), isCurrency: currency is Gem or Gold)],
            RecvdProds = [new(data.Name, type: "hero", amount: 1)],
            parameters = new() { ["itemRarity"] = hero.Rarity },
        });
        // Each major upgrade is a new level of the hero.
        if (data.IsMajor) tracker?.SetHeroUpgrade(hero.Configuration, hero.Configuration.Level);
    }
}
