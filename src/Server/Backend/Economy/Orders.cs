using Api;

namespace Server;

/// <summary>Clients name their orders. Whoever has lost the answer asks again under the same name, and only hears once more what the order brought.</summary>
public static class Orders
{
    /// <summary>The name is kept with the account.</summary>
    const int kLongest = 64;

    /// <param name="order">Empty for one that may be carried out again.</param>
    public static ErrorCode Once(GameRecord game, string order, string item, Grant grant, Func<ErrorCode> carryOut)
    {
        if (order.Length > kLongest)
            return ErrorCode.MissingData;
        if (order.Length > 0 && game.Purchases.Find(known => known.Order == order && known.Item == item) is { } settled)
        {
            grant.Rewards.AddRange(settled.Brought);
            grant.Sold = settled.Sold;
            return ErrorCode.Success;
        }
        var code = carryOut();
        if (code != ErrorCode.Success || order.Length == 0)
            return code;
        game.Purchases.Add(new SettledPurchase(order, item, [.. grant.Rewards, .. grant.Duplicates.Values], grant.Sold));
        if (game.Purchases.Count > SettledPurchase.Kept)
            game.Purchases.RemoveAt(0);
        return code;
    }
}
