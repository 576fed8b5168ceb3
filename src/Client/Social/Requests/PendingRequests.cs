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

        void DropSettled(VLRequestType requestType, Dictionary<string, VLRequest>? listed)
        {
            var didExpire = false;
            foreach (var (signature, request) in requests.Bucket(requestType).ToList())
            {
                if (!requests.SettleIfClosed(request, signature, listed))
                    continue;
                requests.RemoveRequest(requestType, signature);
                didExpire |= requestType == VLRequestType.MATCH && request is { IsSentByMe: false, HasRespondedViaNotifications: false };
            }
            if (didExpire)
                requests.RaiseMatchRequestsExpiredEvent();
        }

        /// <summary>Returns whether a request is no longer open. If so, reports or counts its end, provided that the local player has sent it.</summary>
        bool SettleIfClosed(VLRequest request, string signature, Dictionary<string, VLRequest>? listed)
        {
            // A request that the player has just sent may still be missing from the server's list.
            var hasReachedServer = !request.IsSentByMe || request.sendStatus == VLRequestSendStatus.Sent;
            var isGoneFromServer = hasReachedServer && listed is not null && !listed.ContainsKey(signature);
            if (isGoneFromServer)
            {
                // Friendship shows that a friend request was accepted, but says nothing about an invitation to a match.
                var didAccept = request.Type != VLRequestType.MATCH && VLRequestManager.IsFriend(request.ReceiverId);
                if (request.IsSentByMe)
                    requests.TriggerRequestResponseReceivedEvent(request, didAccept);
                return true;
            }
            if (request.HasRespondedViaNotifications)
            {
                // The server may still list the request. It must not be added again.
                listed?.Remove(signature);
                return true;
            }
            if (!request.IsSentByMe)
                return request.Type == VLRequestType.MATCH ? request.IsExpired : IsFromBlocked(request);
            var wasAccepted = IsAmongFriends(request);
            if (wasAccepted)
                VLRequestManager.FriendRequestsSentReceived++;
            return wasAccepted;
        }
    }

    static bool IsFromBlocked(VLRequest request) => !request.IsSentByMe && VLClientManagedDataManager.Instance.IsBlocked(request.data.senderId);

    /// <summary>Whether the request is pointless, since the players are already friends. Always false for invitations to a match.</summary>
    static bool IsAmongFriends(VLRequest request)
    {
        if (request.Type is VLRequestType.CUSTOM or VLRequestType.MATCH)
            return false;
        var otherPlayer = request.IsSentByMe ? request.ReceiverId : request.data.senderId;
        return VLRequestManager.IsFriend(otherPlayer);
    }
}
