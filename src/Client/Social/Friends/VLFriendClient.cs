/*
 * Sends friend requests to the server and turns the replies into the client's own types. Most
 * methods are a single call whose result can be awaited. Fetching the friend list is different: it
 * answers through a callback, and mFetch lets only one fetch count as current, so that a second
 * one is refused unless it is forced.
 */
using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Calls the server's friend service.</summary>
public sealed class VLFriendClient(ChannelBase channel) : GRPCClientBase
{
    const int kMaxFriends = 10_000;

    readonly Friend.FriendClient mService = new(channel);
    /// <summary>
    /// Belongs to the current fetch and doubles as the sign that one is running; null if there is
    /// none.
    /// </summary>
    CancellationTokenSource? mFetch;

    public bool IsFetchingFriends => mFetch is not null;

    /// <summary>
    /// Only asks the fetch to stop. IsFetchingFriends stays true until GetFriendList has got its
    /// response and cleared the field.
    /// </summary>
    public void StopFetch() => mFetch?.Cancel();

    /// <summary>Fetches a page of friends. Fails while another fetch is running, unless the request is forced: then it cancels the other one.</summary>
    public void FetchFriendList(GetFriendRequest request)
    {
        if (request.forceRefresh)
        {
            StopFetch();
            // Cleared at once, since the cancelled fetch may not have ended yet and the check
            // below would refuse the forced request.
            mFetch = null;
        }
        if (IsFetchingFriends)
        {
            request.callback?.Invoke(new VLAPIResponse<GetFriendResponse>(ErrorCode.UnknownError, message: ""));
            return;
        }
        // Must be set before GetFriendList starts, which compares the field with its own source at
        // the end.
        mFetch = new CancellationTokenSource();
        VLSDKManager.Answer(GetFriendList(request, mFetch), request.callback);
    }

    /// <summary>
    /// Asks for everything as a single page, so friends beyond the first 10,000 are left out.
    /// </summary>
    public void FetchAllFriends(string playerId, string gameId, Action<VLAPIResponse<GetFriendResponse>>? callback, bool forceRefresh) =>
        FetchFriendList(new GetFriendRequest(playerId, gameId, kMaxFriends, pageNum: 1, callback, forceRefresh));

    /// <summary>
    /// The result comes from the status in the reply, so a call that reaches the server can still
    /// give false. The block calls below work the same way.
    /// </summary>
    public Task<VLAPIResponse<bool>> RemoveFriend(string playerId, string friendId, string gameId) =>
        Send(mService.RemoveFriendAsync, new RemoveFriendRequest { GameId = gameId, PlayerId = playerId, FriendId = friendId }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> BlockUser(string gameId, string playerId, string userId) =>
        Send(mService.BlockFriendAsync, new BlockFriendRequest { GameId = gameId, PlayerId = playerId, FriendId = userId }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> UnBlockUser(string gameId, string playerId, string userId) =>
        Send(mService.UnblockFriendAsync, new UnblockFriendRequest { GameId = gameId, PlayerId = playerId, FriendId = userId }, reply => IsDone(reply.Status));

    /// <summary>
    /// Unlike in Read, IsFriend isn't set here, since these are blocked players. The cast gives the
    /// list the element type VLUser.
    /// </summary>
    public Task<VLAPIResponse<List<VLUser>>> GetBlockedList(string gameId, string playerId, int count, int pageNum) =>
        Send(mService.GetBlockedListAsync, new GetBlockedListRequest { GameId = gameId, PlayerId = playerId, Count = count, Page = pageNum },
            reply => reply.Friends.Select(blocked => (VLUser)new VLProtoFriend(blocked)).ToList());

    public Task<VLAPIResponse<List<VLPlayerDescriptions>>> SuggestFriends(string gameId, string playerId) =>
        Send(mService.SuggestFriendsAsync, new SuggestFriendsRequest { GameId = gameId, PlayerId = playerId },
            reply => reply.Suggestions.Select(player => new VLPlayerDescriptions(player)).ToList());

    /// <summary>
    /// The braces around userIds add all the ids to the request's list; they don't replace that
    /// list.
    /// </summary>
    public Task<VLAPIResponse<bool>> AcknowledgeSuggestionsRequest(string gameId, string playerId, IEnumerable<string> userIds) =>
        Send(mService.AcknowledgeSuggestionsAsync, new AcknowledgeSuggestionsRequest { GameId = gameId, PlayerId = playerId, SuggestedPlayerIds = { userIds } },
            reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> RemoveSuggestions(string gameId, string playerId, IReadOnlyCollection<string> userIds)
    {
        // Without ids, the answer is a failure and no call is made.
        if (userIds.Count == 0)
            return Task.FromResult(Failure(ErrorCode.UnknownError, response: false));
        return Send(mService.RemoveSuggestionsAsync,
            new RemoveSuggestionsRequest { GameId = gameId, PlayerId = playerId, RemovePlayerIds = { userIds } }, reply => IsDone(reply.Status));
    }

    async Task<VLAPIResponse<GetFriendResponse>> GetFriendList(GetFriendRequest request, CancellationTokenSource stop)
    {
        var response = await Send(mService.GetFriendsListAsync,
            new GetFriendsListRequest
            {
                GameId = request.gameId,
                PlayerId = request.playerId,
                Count = request.count,
                Page = request.pageNum,
            }, Read, ifFailed: default, stop.Token);
        // A forced fetch may have taken the place of this one.
        if (mFetch == stop)
            mFetch = null;
        return response;
    }

    static GetFriendResponse Read(GetFriendsListReply reply)
    {
        // The default has no friends dictionary at all, which VLFriendManager.Refresh tells apart
        // from an empty one: it then leaves its stored friends as they are.
        if (!IsDone(reply.Status))
            return default;
        var friends = new Dictionary<string, VLFriend>();
        // Setting by key lets the last entry win if an id is listed twice, where Add would throw.
        foreach (var listed in reply.Friends)
            friends[listed.PlayerId] = new VLProtoFriend(listed) { IsFriend = true };
        // The total is the server's own figure and can be larger than the number of friends on
        // this page.
        return new GetFriendResponse(friends, reply.Total);
    }
}
