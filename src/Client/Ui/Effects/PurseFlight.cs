using Api;

namespace Client;

/// <summary>Coins and gems burst out of one place and fly into the purse in front, which counts them once they have landed.</summary>
public sealed class PurseFlight : Component
{
    const int kPieces = 8;
    const float kLands = 1;

    [Field] CollectionItem mGold = null!;
    [Field] CollectionItem mGems = null!;
    [Field] Node mSource = null!;
    [Field] Node mGoldPurse = null!;
    [Field] Node mGemPurse = null!;

    /// <param name="from">Else out of its own middle.</param>
    public void Fly(IEnumerable<Reward> won, Vector2? from = null)
    {
        if (StoreHUDUI.Instance is not { } purse) return;
        if (from is { } place) mSource.WorldPosition = place;
        foreach (var money in won.Where(reward => reward.IsCurrencyType()))
        {
            var (flight, end) = money.ItemId == StoreItemType.Gem ? (mGems, mGemPurse) : (mGold, mGoldPurse);
            end.WorldPosition = purse.GetHUDPositionFor(money.ItemId);
            flight.CollectItem(kPieces, null);
            purse.Expect(money.ItemId, money.Quantity);
            // also for who closes this before
            purse.Schedule(() => purse.Land(money.ItemId, money.Quantity), kLands);
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(false, money.ItemId, money.Quantity);
        }
    }
}
