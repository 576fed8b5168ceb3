using Api;
using Grpc.Core;

namespace Server;

/// <summary>The calls for a player's friends and blocked players.</summary>
public sealed class FriendService(Calls calls, Players players) : Friend.FriendBase
{
    /// <summary>Greatest number of friends or blocked players on a page. It is limited because the record of each one is read.</summary>
    const int kLargestPage = 200;

    public override Task<GetFriendsListReply> GetFriendsList(GetFriendsListRequest request, ServerCallContext context) =>
        calls.InGame<GetFriendsListReply>(context, request.PlayerId, (call, _) =>
        {
            // Bots accept friend requests after a while. If that time is over, they become friends now, so that the list contains them.
            Requests.LetBotsAnswer(call.Store, call.Account.Id, call.Now);
            var friends = Friendships.Of(call.Store, call.Account.Id);
            return new()
            {
                Total = friends.Count,
                Friends = { Page(friends, request.Page, request.Count).Select(friend => Describe(call, friend.Id, friend.Source)).OfType<PlayerFriend>() },
            };
        });

    public override Task<GetBlockedListReply> GetBlockedList(GetBlockedListRequest request, ServerCallContext context) =>
        calls.InGame<GetBlockedListReply>(context, request.PlayerId, (call, _) => new()
        {
            Friends =
            {
                Page(Friendships.BlockedBy(call.Store, call.Account.Id), request.Page, request.Count)
                    .Select(id => Describe(call, id, source: "")).OfType<PlayerFriend>(),
            },
        });

    public override Task<RemoveFriendReply> RemoveFriend(RemoveFriendRequest request, ServerCallContext context) =>
        calls.InGame<RemoveFriendReply>(context, request.PlayerId, (call, game) =>
        {
            Friendships.End(call.Store, call.Account.Id, request.FriendId);
            // The former friend may still have an invitation link, and could come back under another name.
            Referrals.InvalidateLinks(game);
            return new();
        });

    public override Task<BlockFriendReply> BlockFriend(BlockFriendRequest request, ServerCallContext context) =>
        calls.InGame<BlockFriendReply>(context, request.PlayerId, (call, game) =>
        {
            if (request.FriendId == call.Account.Id || players.Find(call.Store, request.FriendId) is null)
                return Calls.ReplyWith<BlockFriendReply>(ErrorCode.InvalidPlayer);
            Friendships.Block(call.Store, call.Account.Id, request.FriendId, call.Now);
            Inbox.RemovePoke(game, request.FriendId);
            // The blocked player may still have an invitation link, and could come back under another name.
            Referrals.InvalidateLinks(game);
            return new();
        });

    public override Task<UnblockFriendReply> UnblockFriend(UnblockFriendRequest request, ServerCallContext context) =>
        calls.InGame<UnblockFriendReply>(context, request.PlayerId, (call, _) =>
        {
            Friendships.Unblock(call.Store, call.Account.Id, request.FriendId);
            return new();
        });

    // The server never suggests friends, so there is nothing to acknowledge or remove.
    public override Task<SuggestFriendsReply> SuggestFriends(SuggestFriendsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new SuggestFriendsReply());

    public override Task<AcknowledgeSuggestionsReply> AcknowledgeSuggestions(AcknowledgeSuggestionsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new AcknowledgeSuggestionsReply());

    public override Task<RemoveSuggestionsReply> RemoveSuggestions(RemoveSuggestionsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new RemoveSuggestionsReply());

    static IEnumerable<T> Page<T>(IEnumerable<T> all, int page, int count)
    {
        var size = count is < 1 or > kLargestPage ? kLargestPage : count;
        return all.Skip((Math.Max(1, page) - 1) * size).Take(size);
    }

    PlayerFriend? Describe(PlayerCall call, string id, string source)
    {
        if (players.Find(call.Store, id) is not { } friend)
            return null;
        return new PlayerFriend
        {
            PlayerId = friend.Id,
            Username = friend.Username,
            DisplayName = friend.DisplayName,
            ShortId = friend.ShortId,
            Source = source,
            PlayerForGame = PlayerMessages.PublicRecord(friend),
        };
    }
}
