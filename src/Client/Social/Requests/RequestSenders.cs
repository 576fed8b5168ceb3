using Client;

namespace VelMora.Core;

/// <summary>Who the players behind the requests are, and what they share with me.</summary>
public static class RequestSenders
{
    extension(VLRequestManager requests)
    {
        /// <summary>All senders, or those of the newest requests.</summary>
        public void FetchPendingRequestDetails(VLRequestType requestType,
            Action<bool, Dictionary<string, VLPlayerDescriptions>>? didFetchDetails, int reqCount = -1)
        {
            List<VLRequest> received = requestType switch
            {
                VLRequestType.FRIEND => requests.ReceivedFriendRequests,
                VLRequestType.MATCH => requests.ReceivedMatchRequests,
                _ => [],
            };
            if (received.Count == 0)
            {
                didFetchDetails?.Invoke(true, []);
                return;
            }
            var senders = received.Take(reqCount < 0 ? received.Count : reqCount).Select(request => request.data.senderId).Distinct();
            Describe([.. senders], response =>
            {
                if (response is { IsSuccess: true, Response: { } players })
                    requests.Remember(requestType, [.. players.Values]);
                didFetchDetails?.Invoke(response.IsSuccess, response.IsSuccess ? response.Response ?? [] : []);
            });
        }

        void Remember(VLRequestType requestType, List<VLPlayerDescriptions> senders)
        {
            if (requestType == VLRequestType.FRIEND)
                requests.mPendingRequestDescription = senders;
            else
                requests.mPendingMatchRequestDescription = senders;
        }

        /// <summary>Empty if nobody knows the sender yet.</summary>
        public VLPlayerReference GetSenderDetailsFor(string senderId, VLRequestType requestType)
        {
            var known = requestType == VLRequestType.FRIEND ? requests.mPendingRequestDescription : requests.mPendingMatchRequestDescription;
            return known.Select(description => description.Player).FirstOrDefault(player => player.PlayerId == senderId, new VLPlayerReference(null));
        }

        public List<VLPlayerDescription>? GetRequestDescriptionFor(string senderId) =>
            requests.mPendingRequestDescription.Where(description => description.Player.PlayerId == senderId)
                .Select(description => description.DescriptionList).FirstOrDefault();

        /// <summary>Calls nobody if the server did not answer.</summary>
        public void GetRequestAcceptedDetailsFor(string receiverId, Action<VLPlayerReference>? OnPlayerDetailFetched) => Describe([receiverId], response =>
        {
            if (response.IsSuccess)
                OnPlayerDetailFetched?.Invoke(response.Response?.TryGetValue(receiverId, out var player) == true
                    ? player.Player
                    : new VLPlayerReference(null));
        });

        public void GetPlayerContextDetail(string playerId, Action<List<VLPlayerDescription>?>? onDetailFetched) => Describe([playerId], response =>
            onDetailFetched?.Invoke(response is { IsSuccess: true, Response: { } players } && players.TryGetValue(playerId, out var player)
                ? player.DescriptionList
                : null));

        public void GetMutualFriendsAndGamesPlayedContext(string playerId, Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete) =>
            requests.GetPlayerContextDetail(playerId, descriptions =>
            {
                if (descriptions is { Count: > 0 })
                    requests.GetMutualFriendsAndGamesPlayedContext(playerId, descriptions, onComplete);
                else
                    onComplete?.Invoke(null, null);
            });

        public void GetMutualFriendsAndGamesPlayedContext(string playerId, List<VLPlayerDescription>? playerDescriptions,
            Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete)
        {
            if (playerDescriptions is { Count: > 0 })
                onComplete?.Invoke(playerDescriptions[0].MutualFriendList, playerDescriptions[0].MatchDetails);
        }
    }

    static void Describe(List<string> players, Action<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>> callback) =>
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, 0, players, callback);
}
