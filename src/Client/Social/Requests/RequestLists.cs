namespace VelMora.Core;

/// <summary>Lists the player's requests by kind, the newest first, and finds those from or to a player.</summary>
public static class RequestLists
{
    extension(VLRequestManager)
    {
        public static int FriendRequestsReceivedCount => VLRequestManager.Instance.ReceivedFriendRequests.Count;
    }

    extension(VLRequestManager requests)
    {
        /// <summary>Friend requests that the player hasn't answered, without those from players who are already friends.</summary>
        public List<VLRequest> ReceivedFriendRequests => NewestFirst(requests.FriendRequests,
            request => request is { IsSentByMe: false, HasRespondedViaNotifications: false } && !VLRequestManager.IsFriend(request.data.senderId));

        /// <summary>Received invitations to matches that can still be accepted.</summary>
        public List<VLRequest> ReceivedMatchRequests =>
            NewestFirst(requests.MatchRequests, request => request is { IsSentByMe: false, HasRespondedViaNotifications: false, IsExpired: false });

        /// <summary>Received invitations to matches that haven't expired, including answered ones.</summary>
        public List<VLRequest> CurrentActiveMatchRequests =>
            NewestFirst(requests.MatchRequests, request => request is { IsSentByMe: false, IsExpired: false });

        public List<VLRequest> SentFriendRequests => NewestFirst(requests.FriendRequests, request => request.IsSentByMe);
        public List<VLRequest> SentMatchRequests => NewestFirst(requests.MatchRequests, request => request.IsSentByMe);

        public VLRequest? GetFriendRequestSentFrom(string senderId) => requests.ReceivedFriendRequests.Find(request => request.data.senderId == senderId);
        public VLRequest? GetMatchRequestSentFrom(string senderId) => requests.ReceivedMatchRequests.Find(request => request.data.senderId == senderId);
        public bool HasRecievedFriendRequestFrom(string senderId) => requests.GetFriendRequestSentFrom(senderId) is not null;
        public bool IsFriendRequestAlreadySentTo(string playerId) => requests.SentFriendRequests.Exists(request => request.ReceiverId == playerId);
        public bool IsMatchRequestAlreadySentTo(string playerId) => requests.SentMatchRequests.Exists(request => request.ReceiverId == playerId);
    }

    static List<VLRequest> NewestFirst(IReadOnlyDictionary<string, VLRequest> requests, Func<VLRequest, bool> isIncluded) =>
        [.. requests.Values.Where(isIncluded).OrderByDescending(request => request.TimeStamp)];
}
