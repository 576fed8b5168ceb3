using Api;
using Grpc.Core;

namespace Server;

public sealed class PurchaseService(Calls calls, Purchases purchases, PlayerMessages messages) : Purchase.PurchaseBase
{
    public override Task<MakePurchaseReply> MakePurchase(MakePurchaseRequest request, ServerCallContext context) =>
        calls.InGame<MakePurchaseReply>(context, request.PlayerId, (call, game) =>
        {
            var grant = new Grant();
            var code = purchases.BuyOnce(call, game, request, grant);
            if (code != ErrorCode.Success)
            {
                var refusal = Calls.ReplyWith<MakePurchaseReply>(code);
                // The goods of this payment were delivered by an earlier call. The client may have missed the response to it, so the rewards are sent again.
                if (code == ErrorCode.PurchaseMakePurchaseAlreadyConsumed)
                    refusal.Rewards.Add(grant.Shown);
                return refusal;
            }
            var reply = new MakePurchaseReply
            {
                Rewards = { grant.Shown },
                // The reply has a separate list for the rewards to display. Its content is the same.
                RewardList = { grant.Shown },
                PlayerForGame = messages.OwnRecord(call.Account),
                PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
            };
            foreach (var (item, instead) in grant.Duplicates)
                reply.DuplicateItems[item] = PlayerMessages.Reward(instead);
            return reply;
        });
}
