/*
 * Shows a player's pocket money and lets them pay with it, while till keeps the rules and changes
 * the balance.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>The calls for the pretend store, where players pay with pocket money.</summary>
public sealed class PretendStoreService(Calls calls, PretendTill till) : PretendStore.PretendStoreBase
{
    public override Task<LookReply> Look(LookRequest request, ServerCallContext context) => calls.InGame<LookReply>(context, request.PlayerId, (call, game) =>
    {
        // Looking also pays in the money that is due, so Cents and Since are up to date below. If
        // Since is 1000 and Every is 600, RefillTime is 1600.
        var money = till.AddDueMoney(game, call.Now);
        return new()
        {
            Cents = money.Cents,
            RefillTime = money.Since + till.Rules.Every,
            RefillCents = till.Rules.More,
            Unclaimed = { money.Orders.Where(order => order.Brought is null).Select(Describe) },
        };
    });

    public override Task<PayReply> Pay(PayRequest request, ServerCallContext context) => calls.InGame<PayReply>(context, request.PlayerId, (call, game) =>
    {
        // The order may be null unless the code is Success, so the code must be checked before the
        // order is described.
        var code = till.Pay(game, request, call.Now, out var order);
        if (code != ErrorCode.Success)
            return Calls.ReplyWith<PayReply>(code);
        return new() { Payment = Describe(order!), Cents = game.PocketMoney.Cents };
    });

    static Payment Describe(PaidOrder order) =>
        new() { OrderId = order.Id, ProductId = order.Product, ItemId = order.Item, PurchaseToken = order.Token, PurchaseTime = order.At };
}
