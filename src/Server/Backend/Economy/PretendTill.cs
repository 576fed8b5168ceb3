using Api;
using Protocol;

namespace Server;

/// <summary>
/// Takes payments in the pretend store, where players pay with pocket money instead of real money. Each payment gets a token that is valid once, for its player
/// and item.
/// </summary>
public sealed class PretendTill(PocketMoneyRules rules, Storefront storefront, Offers offers, Grants grants)
{
    /// <summary>Cost id of purchases that were paid with pocket money.</summary>
    public const string kCostId = "1";

    /// <summary>Greatest number of payments kept after their goods were delivered, in case the client asks again.</summary>
    const int kOrdersKept = 250;

    public PocketMoneyRules Rules { get; } = rules;

    /// <summary>Adds the pocket money that has become due since the last call, and returns what the player has now.</summary>
    public PocketMoney AddDueMoney(GameRecord game, long now)
    {
        var money = game.PocketMoney;
        if (money.Since == 0)
        {
            money.Cents = Rules.First;
            money.Since = now;
        }
        // If the date was set back, the player must not wait longer than usual for more money.
        money.Since = Math.Min(money.Since, now);
        var refills = (now - money.Since) / Rules.Every;
        money.Since += refills * Rules.Every;
        // A player who has more than the maximum keeps it.
        if (money.Cents < Rules.Most)
            money.Cents = (int)Math.Min(Rules.Most, money.Cents + refills * Rules.More);
        return money;
    }

    public ErrorCode Pay(GameRecord game, PayRequest request, long now, out PaidOrder? paid)
    {
        var money = AddDueMoney(game, now);
        paid = money.Orders.Find(order => order.Id == request.OrderId);
        // A client that got no response pays again under the same id.
        if (paid is not null)
            return paid.Product == request.ProductId && paid.Item == request.ItemId ? ErrorCode.Success : ErrorCode.PurchaseMakePurchaseInvalidReceipt;
        if (request.OrderId == "" || storefront.CentsFor(request.ProductId) is not { } cents || !IsSold(game, request, now))
            return ErrorCode.PurchaseMakePurchaseRewardNotAvailable;
        if (money.Cents < cents)
            return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
        money.Cents -= cents;
        paid = new PaidOrder
        {
            Id = request.OrderId,
            Product = request.ProductId,
            Item = request.ItemId,
            Token = Secrets.NewToken(),
            At = now,
        };
        money.Orders.Add(paid);
        return ErrorCode.Success;
    }

    /// <summary>
    /// Delivers the goods of a payment, even if they are no longer on sale. If they were delivered before, `grant` only shows what they were.
    /// </summary>
    public ErrorCode Deliver(GameRecord game, MakePurchaseRequest request, long now, Grant grant)
    {
        var receipt = Json.ReadObject(request.Receipt);
        var token = receipt?.GetValueOrDefault("purchaseToken") as string;
        var product = receipt?.GetValueOrDefault("productId") as string;
        var order = game.PocketMoney.Orders.Find(order => order.Token == token);
        if (order is null || order.Item != request.ItemId || order.Product != product)
            return ErrorCode.PurchaseMakePurchaseInvalidReceipt;
        if (order.Brought is { } delivered)
        {
            grant.Rewards.AddRange(delivered);
            return ErrorCode.PurchaseMakePurchaseAlreadyConsumed;
        }
        var offer = offers.Find(order.Item);
        grants.Give(game, offer?.Goods ?? [new Goods(order.Item, Quantity: 1)], now, grant);
        if (offer is not null)
            offers.NoteSale(game, offer, now);
        order.Brought = [.. grant.Rewards, .. grant.Duplicates.Values];
        foreach (var old in game.PocketMoney.Orders.FindAll(known => known.Brought is not null).SkipLast(kOrdersKept))
            game.PocketMoney.Orders.Remove(old);
        return ErrorCode.Success;
    }

    /// <summary>
    /// Whether the item is on sale under this product id. An offer that can be bought only once can't be paid again before the goods of the first payment
    /// are delivered.
    /// </summary>
    bool IsSold(GameRecord game, PayRequest request, long now)
    {
        if (offers.Find(request.ItemId) is not { } offer)
            return storefront.Shows(request.ItemId) && storefront.ProductOf(request.ItemId) == request.ProductId && !grants.IsDuplicate(game, request.ItemId);
        if (!offer.Packages.Any(price => price.ProductId == request.ProductId) || !offers.IsForSale(game, offer, now))
            return false;
        var isAlreadyPaid = game.PocketMoney.Orders.Exists(order => order.Item == offer.OfferId && order.Brought is null);
        return offer.Attribute.IsConsumable || !isAlreadyPaid;
    }
}
