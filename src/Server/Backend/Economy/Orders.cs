using Api;

namespace Server;

/// <summary>
/// Carries out each order only once. A client that got no response sends its order again under the same name. It then receives the result of the first time.
/// </summary>
public static class Orders
{
    /// <summary>Longest name of an order, in characters. The name is stored with the account.</summary>
    const int kMaxNameLength = 64;

    /// <param name="order">The client's name for the order; empty if it may be carried out more than once.</param>
    /// <param name="grant">Receives what the order brings. <paramref name="carryOut"/> must add it to this same object.</param>
    public static ErrorCode Once(GameRecord game, string order, string item, Grant grant, Func<ErrorCode> carryOut)
    {
        if (order.Length > kMaxNameLength)
            return ErrorCode.MissingData;
        if (order.Length == 0)
            return carryOut();
        if (game.Purchases.Find(known => known.Order == order && known.Item == item) is { } settled)
        {
            grant.Rewards.AddRange(settled.Brought);
            grant.Sold = settled.Sold;
            return ErrorCode.Success;
        }
        var code = carryOut();
        if (code != ErrorCode.Success)
            return code;
        // What the player got in place of items that they already had is stored as a reward like any other.
        game.Purchases.Add(new SettledPurchase(order, item, [.. grant.Rewards, .. grant.Duplicates.Values], grant.Sold));
        if (game.Purchases.Count > SettledPurchase.Kept)
            game.Purchases.RemoveAt(0);
        return ErrorCode.Success;
    }
}
