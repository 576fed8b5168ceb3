using Client;

namespace VelMora.Core;

/// <summary>Keeps the player's requests up to date with those on the server.</summary>
public static class PendingRequests
{
    extension(VLRequestManager requests)
    {
        public void GetFriendRequests(string receiverId, string gameId, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
            requests.GetRequests(VLRequestType.FRIEND, receiverId, gameId, callback);

        public void GetMatchRequests(string receiverId, string gameId, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
            requests.GetRequests(VLRequestType.MATCH, receiverId, gameId, callback);

        public void GetRequests(VLRequestType requestType, string receiverId, string gameId,
            Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
            VLSDKManager.Instance.GetPendingRequests(receiverId, gameId, requestType, response =>
            {
                // Requests of all other types are treated like friend requests.
                var listedType = requestType == VLRequestType.MATCH ? VLRequestType.MATCH : VLRequestType.FRIEND;
                if (gameId == VLConstants.ClientGameId)
                    requests.UpdateRequests(listedType, response.Response);
                callback?.Invoke(response);
            });

        /// <summary>Adds the requests that the server lists, and removes those that are no longer open.</summary>
        /// <param name="listed">Open requests on the server, by signature; null if they couldn't be fetched. Answered ones are removed from it.</param>
        public void UpdateRequests(VLRequestType requestType, Dictionary<string, VLRequest>? listed)
        {
            requests.DropSettled(requestType, listed);
            if (listed is null || listed.Count == 0)
                return;
            foreach (var request in listed.Values.ToList())
                if (!IsFromBlocked(request) && !IsAmongFriends(request))
                    requests.AddRequest(request, didUserInitiate: false);
            requests.TriggerRequestsFetchedEvent(requestType, listed);
        }

        /// <summary>Removes the requests that are no longer open. Reports and counts what has become of those that the local player has sent.</summary>
        void DropSettled(VLRequestType requestType, Dictionary<string, VLRequest>? listed)
        {
            var hasLostInvitation = false;
            foreach (var (signature, request) in requests.Bucket(requestType).ToList())
            {
                var ending = EndingOf(request, signature, listed);
                if (ending == Ending.None)
                    continue;
                if (ending == Ending.GoneFromServer && request.IsSentByMe)
                    requests.ReportAnswer(request);
                // The server may still list the request. It must not be added again.
                if (ending == Ending.Answered)
                    listed?.Remove(signature);
                // Counts only a few of the accepted requests. Most are already missing from the server's list, and those are reported above instead.
                if (ending == Ending.FriendsAlready)
                    VLRequestManager.FriendRequestsSentReceived++;
                requests.RemoveRequest(requestType, signature);
                var isUnansweredInvitation = requestType == VLRequestType.MATCH && request is { IsSentByMe: false, HasRespondedViaNotifications: false };
                hasLostInvitation |= isUnansweredInvitation;
            }
            if (hasLostInvitation)
                requests.RaiseMatchRequestsExpiredEvent();
        }

        /// <summary>Reports that a request of the local player is no longer open, for example because the receiver has answered it.</summary>
        void ReportAnswer(VLRequest request)
        {
            // Friendship shows that a friend request was accepted, but says nothing about an invitation to a match.
            var didAccept = request.Type != VLRequestType.MATCH && VLRequestManager.IsFriend(request.ReceiverId);
            requests.TriggerRequestResponseReceivedEvent(request, didAccept);
        }
    }

    /// <summary>
    /// Why a request is no longer open; <see cref="None"/> if it still is. <see cref="FriendsAlready"/> means that the local player has sent the request and
    /// is a friend of the receiver by now, but that the request may still be on the server's list.
    /// </summary>
    enum Ending { None, GoneFromServer, Answered, FriendsAlready, ExpiredOrBlocked }

    /// <param name="listed">Open requests on the server, by signature; null if they couldn't be fetched.</param>
    static Ending EndingOf(VLRequest request, string signature, Dictionary<string, VLRequest>? listed)
    {
        // A request that the player has just sent may still be missing from the server's list.
        var hasReachedServer = !request.IsSentByMe || request.sendStatus == VLRequestSendStatus.Sent;
        if (hasReachedServer && listed is not null && !listed.ContainsKey(signature))
            return Ending.GoneFromServer;
        if (request.HasRespondedViaNotifications)
            return Ending.Answered;
        if (request.IsSentByMe)
            return IsAmongFriends(request) ? Ending.FriendsAlready : Ending.None;
        var isExpiredOrBlocked = request.Type == VLRequestType.MATCH ? request.IsExpired : IsFromBlocked(request);
        return isExpiredOrBlocked ? Ending.ExpiredOrBlocked : Ending.None;
    }

    static bool IsFromBlocked(VLRequest request) => !request.IsSentByMe && VLClientManagedDataManager.Instance.IsBlocked(request.data.senderId);

    /// <summary>
    /// Whether the request is pointless, since the players are already friends. Always false for invitations to a match and for custom requests.
    /// </summary>
    static bool IsAmongFriends(VLRequest request)
    {
        if (request.Type is VLRequestType.CUSTOM or VLRequestType.MATCH)
            return false;
        var otherPlayer = request.IsSentByMe ? request.ReceiverId : request.data.senderId;
        return VLRequestManager.IsFriend(otherPlayer);
    }
}
