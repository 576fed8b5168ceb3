using Api;

namespace Client;

/// <summary>Makes coins and gems burst out of one spot and fly to the currency display, which then counts them.</summary>
public sealed class PurseFlight : Component
{
    const int kPiecesPerCurrency = 8;
    const float kFlightTime = 1;

    [Field] CollectionItem mGold = null!;
    [Field] CollectionItem mGems = null!;
    [Field] Node mSource = null!;
    [Field] Node mGoldPurse = null!;
    [Field] Node mGemPurse = null!;

    /// <param name="from">Position where the coins and gems start; by default that of the source node.</param>
    public void Fly(IEnumerable<Reward> won, Vector2? from = null)
    {
        if (StoreHUDUI.Instance is not { } hud) return;
        if (from is { } position) mSource.WorldPosition = position;
        foreach (var money in won.Where(reward => reward.IsCurrencyType()))
        {
            bool isGem = money.ItemId == StoreItemType.Gem;
            var flight = isGem ? mGems : mGold;
            var end = isGem ? mGemPurse : mGoldPurse;
            end.WorldPosition = hud.GetHUDPositionFor(money.ItemId);
            flight.CollectItem(kPiecesPerCurrency, callback: null);
            hud.Expect(money.ItemId, money.Quantity);
            // Scheduled by the currency display, which counts the amount even if this node has closed by then.
            hud.Schedule(() => hud.Land(money.ItemId, money.Quantity), kFlightTime);
            const bool isSpent = false;
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(isSpent, money.ItemId, money.Quantity);
        }
    }
}
