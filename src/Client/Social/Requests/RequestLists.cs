namespace VelMora.Core;

/// <summary>The player's requests by kind, the newest first, and who has already asked whom.</summary>
public static class RequestLists
{
    extension(VLRequestManager)
    {
        public static int FriendRequestsReceivedCount => VLRequestManager.Instance.ReceivedFriendRequests.Count;
    }

    extension(VLRequestManager requests)
    {
        /// <summary>Those that still wait for the player's answer; who asked while he was asked himself is a friend by now.</summary>
        public List<VLRequest> ReceivedFriendRequests => Newest(requests.FriendRequests,
            request => request is { IsSentByMe: false, HasRespondedViaNotifications: false } && !VLRequestManager.IsFriend(request.data.senderId));

        /// <summary>Those that can still be accepted.</summary>
        public List<VLRequest> ReceivedMatchRequests =>
            Newest(requests.MatchRequests, request => request is { IsSentByMe: false, HasRespondedViaNotifications: false, IsExpired: false });

        /// <summary>Answered ones, too.</summary>
        public List<VLRequest> CurrentActiveMatchRequests =>
            Newest(requests.MatchRequests, request => request is { IsSentByMe: false, IsExpired: false });

        public List<VLRequest> SentFriendRequests => Newest(requests.FriendRequests, request => request.IsSentByMe);
        public List<VLRequest> SentMatchRequests => Newest(requests.MatchRequests, request => request.IsSentByMe);

        public VLRequest? GetFriendRequestSentFrom(string senderId) => requests.ReceivedFriendRequests.Find(request => request.data.senderId == senderId);
        public VLRequest? GetMatchRequestSentFrom(string senderId) => requests.ReceivedMatchRequests.Find(request => request.data.senderId == senderId);
        public bool HasRecievedFriendRequestFrom(string senderId) => requests.GetFriendRequestSentFrom(senderId) is not null;
        public bool IsFriendRequestAlreadySentTo(string playerId) => requests.SentFriendRequests.Exists(request => request.ReceiverId == playerId);
        public bool IsMatchRequestAlreadySentTo(string playerId) => requests.SentMatchRequests.Exists(request => request.ReceiverId == playerId);
    }

    static List<VLRequest> Newest(IReadOnlyDictionary<string, VLRequest> requests, Func<VLRequest, bool> isMeant) =>
        [.. requests.Values.Where(isMeant).OrderByDescending(request => request.TimeStamp)];
}
