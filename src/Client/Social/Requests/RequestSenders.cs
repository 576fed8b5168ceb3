using Client;

namespace VelMora.Core;

/// <summary>Fetches details about the players behind requests, such as mutual friends.</summary>
public static class RequestSenders
{
    extension(VLRequestManager requests)
    {
        /// <summary>Fetches and stores the senders of all received requests, or of the newest <paramref name="reqCount"/>.</summary>
        /// <param name="reqCount">-1 for all requests.</param>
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
            int count = reqCount < 0 ? received.Count : reqCount;
            var senders = received.Take(count).Select(request => request.data.senderId).Distinct();
            Describe([.. senders], response =>
            {
                var players = response.IsSuccess ? response.Response : null;
                if (players is not null)
                    requests.Remember(requestType, [.. players.Values]);
                didFetchDetails?.Invoke(response.IsSuccess, players ?? []);
            });
        }

        void Remember(VLRequestType requestType, List<VLPlayerDescriptions> senders)
        {
            if (requestType == VLRequestType.FRIEND)
                requests.mPendingRequestDescription = senders;
            else
                requests.mPendingMatchRequestDescription = senders;
        }

        /// <summary>Returns the sender of a request, or an empty reference if the details haven't been fetched.</summary>
        public VLPlayerReference GetSenderDetailsFor(string senderId, VLRequestType requestType)
        {
            var known = requestType == VLRequestType.FRIEND ? requests.mPendingRequestDescription : requests.mPendingMatchRequestDescription;
            return known.Select(description => description.Player).FirstOrDefault(player => player.PlayerId == senderId, new VLPlayerReference(null));
        }

        public List<VLPlayerDescription>? GetRequestDescriptionFor(string senderId) =>
            requests.mPendingRequestDescription.Where(description => description.Player.PlayerId == senderId)
                .Select(description => description.DescriptionList).FirstOrDefault();

        /// <summary>Fetches a player who has accepted a request. Doesn't call back if that fails.</summary>
        public void GetRequestAcceptedDetailsFor(string receiverId, Action<VLPlayerReference>? OnPlayerDetailFetched) => Describe([receiverId], response =>
        {
            if (!response.IsSuccess)
                return;
            var player = new VLPlayerReference(null);
            if (response.Response?.TryGetValue(receiverId, out var found) == true)
                player = found.Player;
            OnPlayerDetailFetched?.Invoke(player);
        });

        public void GetPlayerContextDetail(string playerId, Action<List<VLPlayerDescription>?>? onDetailFetched) => Describe([playerId], response =>
        {
            List<VLPlayerDescription>? descriptions = null;
            if (response is { IsSuccess: true, Response: { } players } && players.TryGetValue(playerId, out var player))
                descriptions = player.DescriptionList;
            onDetailFetched?.Invoke(descriptions);
        });

        public void GetMutualFriendsAndGamesPlayedContext(string playerId, Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete) =>
            requests.GetPlayerContextDetail(playerId, descriptions =>
            {
                if (descriptions is { Count: > 0 })
                    requests.GetMutualFriendsAndGamesPlayedContext(playerId, descriptions, onComplete);
                else
                    onComplete?.Invoke(null, null);
            });

        /// <summary>
        /// Passes the mutual friends and played games of the first description to the callback. Without a description, the callback isn't called.
        /// </summary>
        /// <param name="playerId">Ignored, since the descriptions are those of the player.</param>
        public void GetMutualFriendsAndGamesPlayedContext(string playerId, List<VLPlayerDescription>? playerDescriptions,
            Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete)
        {
            if (playerDescriptions is { Count: > 0 })
                onComplete?.Invoke(playerDescriptions[0].MutualFriendList, playerDescriptions[0].MatchDetails);
        }
    }

    /// <summary>Fetches details about players. The purpose is always 0, since the server ignores it.</summary>
    static void Describe(List<string> players, Action<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>> callback) =>
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, purpose: 0, players, callback);
}
