using Client;
using Tarsel.Core;

namespace VelMora.Core;

/// <summary>The signed-in player's friend and match requests, sent and received, and who sent them.</summary>
public sealed class VLRequestManager : PollRequestSubscriber
{
    public delegate void NewRequestReceivedDel(VLRequest request);
    public delegate void RequestFetchedDel(VLRequestType requestType, Dictionary<string, VLRequest> requests);
    public delegate void RequestResponseReceivedDel(VLRequest request, bool didAccept);
    public delegate void RequestSendStatusUdateDel(VLRequest request, VLRequestSendStatus sendStatus);

    const string kFriendRequestsSent = "req_sent";
    const string kFriendRequestsSentReceived = "req_sent_recvd";

    static VLRequestManager? _instance;

    readonly Dictionary<VLRequestType, Dictionary<string, VLRequest>> _requestDictionary = [];
    List<VLPlayerDescriptions> mPendingRequestDescription = [];
    List<VLPlayerDescriptions> mPendingMatchRequestDescription = [];

    public event NewRequestReceivedDel? OnNewRequestReceived;
    public event RequestFetchedDel? OnRequestsFetched;

    /// <summary>Somebody answered one of the player's requests.</summary>
    public event RequestResponseReceivedDel? OnRequestResponseReceived;
    public event RequestSendStatusUdateDel? OnRequestSendStatusUpdate;
    public event NewRequestReceivedDel? OnNewRequestSent;

    /// <summary>The player answered a request.</summary>
    public event RequestResponseReceivedDel? OnRequestResponseSent;
    public event NewRequestReceivedDel? OnRequestCancel;
    public event Action? OnMatchRequestsExpired;

    public static VLRequestManager Instance
    {
        get
        {
            if (_instance is null)
            {
                _instance = new VLRequestManager();
                PollRequestManager.GetInstance().Register(_instance);
                GameActionManager.SDKActions.OnPlayerChanged += _instance.OnPlayerChanged;
            }
            return _instance;
        }
    }

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => false;
    public override float PollRateInSeconds => 60;

    public static int FriendRequestsSent
    {
        get => LocalStorage.Instance.GetIntOrDefault(kFriendRequestsSent);
        set => LocalStorage.Instance.SetInt(kFriendRequestsSent, value);
    }

    public static int FriendRequestsSentReceived
    {
        get => LocalStorage.Instance.GetIntOrDefault(kFriendRequestsSentReceived);
        set => LocalStorage.Instance.SetInt(kFriendRequestsSentReceived, value);
    }

    public static int FriendRequestsReceivedCount => Instance.ReceivedFriendRequests.Count;

    // Lists, the newest first.

    public IReadOnlyDictionary<string, VLRequest> FriendRequests => Bucket(VLRequestType.FRIEND);
    public IReadOnlyDictionary<string, VLRequest> MatchRequests => Bucket(VLRequestType.MATCH);

    /// <summary>Those that still wait for the player's answer.</summary>
    public List<VLRequest> ReceivedFriendRequests => Newest(VLRequestType.FRIEND, request => !request.IsSentByMe && !request.HasRespondedViaNotifications);
    public List<VLRequest> SentFriendRequests => Newest(VLRequestType.FRIEND, request => request.IsSentByMe);
    public List<VLRequest> ReceivedMatchRequests =>
        Newest(VLRequestType.MATCH, request => request is { IsSentByMe: false, HasRespondedViaNotifications: false, IsExpired: false });
    public List<VLRequest> CurrentActiveMatchRequests => Newest(VLRequestType.MATCH, request => request is { IsSentByMe: false, IsExpired: false });
    public List<VLRequest> SentMatchRequests => Newest(VLRequestType.MATCH, request => request.IsSentByMe);

    public VLRequest? GetFriendRequestSentFrom(string senderId) => ReceivedFriendRequests.Find(request => request.data.senderId == senderId);
    public bool HasRecievedFriendRequestFrom(string senderId) => GetFriendRequestSentFrom(senderId) is not null;
    public VLRequest? GetMatchRequestSentFrom(string senderId) => ReceivedMatchRequests.Find(request => request.data.senderId == senderId);
    public bool IsFriendRequestAlreadySentTo(string playerId) => SentFriendRequests.Exists(request => request.ReceiverId == playerId);
    public bool IsMatchRequestAlreadySentTo(string playerId) => SentMatchRequests.Exists(request => request.ReceiverId == playerId);
    public VLRequest? GetRequest(VLRequestType requestType, string signature) => Bucket(requestType).GetValueOrDefault(signature);

    // Fetching.

    public override async Task<bool> SendRequest()
    {
        await Task.Yield();
        GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
        GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
        return true;
    }

    public void GetFriendRequests(string receiverId, string gameId, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
        GetRequests(VLRequestType.FRIEND, receiverId, gameId, callback);

    public void GetMatchRequests(string receiverId, string gameId, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
        GetRequests(VLRequestType.MATCH, receiverId, gameId, callback);

    public void GetRequests(VLRequestType requestType, string receiverId, string gameId, Action<VLAPIResponse<Dictionary<string, VLRequest>>>? callback) =>
        VLSDKManager.Instance.GetPendingRequests(receiverId, gameId, requestType, response =>
        {
            // Who has changed to another account meanwhile has nothing to do with them.
            if (gameId == VLConstants.ClientGameId && receiverId == VLSDKManager.PlayerId)
                UpdateRequests(requestType == VLRequestType.MATCH ? VLRequestType.MATCH : VLRequestType.FRIEND, response.Response);
            callback?.Invoke(response);
        });

    /// <summary>Takes over what the server lists, and drops what is settled. Null if the server did not answer.</summary>
    public void UpdateRequests(VLRequestType requestType, Dictionary<string, VLRequest>? requests)
    {
        var known = Bucket(requestType);
        var didExpire = false;
        foreach (var (signature, request) in known.ToList())
        {
            if (!IsSettled(request, signature, requests))
                continue;
            known.Remove(signature);
            didExpire |= requestType == VLRequestType.MATCH && request is { IsSentByMe: false, HasRespondedViaNotifications: false };
        }
        if (didExpire)
            OnMatchRequestsExpired?.Invoke();
        if (requests is null || requests.Count == 0)
            return;
        foreach (var request in requests.Values.ToList())
        {
            if (!request.IsSentByMe && VLClientManagedDataManager.Instance.IsBlocked(request.data.senderId))
                continue;
            var other = request.IsSentByMe ? request.ReceiverId : request.data.senderId;
            if (request.Type is VLRequestType.CUSTOM or VLRequestType.MATCH || !IsFriend(other))
                AddRequest(request, false);
        }
        TriggerRequestsFetchedEvent(requestType, requests);
    }

    bool IsSettled(VLRequest request, string signature, Dictionary<string, VLRequest>? listed)
    {
        // The server lists all that are open; only one of the player's own may not have reached it yet.
        if (listed is not null && !listed.ContainsKey(signature) && (!request.IsSentByMe || request.sendStatus == VLRequestSendStatus.Sent))
        {
            // An invitation to a match that only ran out was not accepted, friend or not.
            if (request.IsSentByMe)
                TriggerRequestResponseReceivedEvent(request, request.Type != VLRequestType.MATCH && IsFriend(request.ReceiverId));
            return true;
        }
        if (request.HasRespondedViaNotifications)
        {
            listed?.Remove(signature);
            return true;
        }
        if (!request.IsSentByMe)
            return request.Type == VLRequestType.MATCH ? request.IsExpired : VLClientManagedDataManager.Instance.IsBlocked(request.data.senderId);
        if (request.Type is VLRequestType.CUSTOM or VLRequestType.MATCH || !IsFriend(request.ReceiverId))
            return false;
        FriendRequestsSentReceived++;
        return true;
    }

    // Single requests.

    public void AddRequest(VLRequest? request, bool didUserInitiate)
    {
        if (request is null || !request.IsSentByMe && VLSDKManager.Instance.IsUserBlocked(request.data.senderId))
            return;
        // Two who ask each other at once are friends before the second question gets here.
        if (request.Type == VLRequestType.FRIEND && !request.IsSentByMe && IsFriend(request.data.senderId))
            return;
        var bucket = Bucket(request.Type);
        var signature = request.data.signature;
        // One that was answered or ran out is over: who asks again is heard again. So is a guest who invites his host back into their room.
        if (bucket.TryGetValue(signature, out var known) && known is { HasRespondedViaNotifications: false, IsExpired: false }
            && (request.Type == VLRequestType.FRIEND || request.IsSentByMe == known.IsSentByMe))
        {
            request.sendStatus = known.sendStatus;
            bucket[signature] = request;
            return;
        }
        bucket[signature] = request;
        TriggerNewRequestEvent(request);
        if (!didUserInitiate || !request.IsSentByMe)
            return;
        FriendRequestsSent++;
        RaiseNewRequestSentEvent(request);
    }

    public void SetRequestSendStatus(VLRequestType requestType, string signature, VLRequestSendStatus status)
    {
        if (GetRequest(requestType, signature) is not { } request)
            return;
        request.sendStatus = status;
        RaiseRequestSendStatusUpdateEvent(request, status);
    }

    public void ProcessRequestResponseSent(VLRequestType requestType, string signature, bool didAccept)
    {
        if (GetRequest(requestType, signature) is { } request)
            RaiseRequestResponseSentEvent(request, didAccept);
        MarkRequestAsRespondedViaNotifications(requestType, signature);
    }

    public void MarkRequestAsRespondedViaNotifications(VLRequestType requestType, string signature)
    {
        if (GetRequest(requestType, signature) is { } request)
            request.HasRespondedViaNotifications = true;
    }

    public void ProcessRequestResponseReceived(VLRequestType requestType, string signature, bool didAccept)
    {
        if (GetRequest(requestType, signature) is not { } request)
            return;
        TriggerRequestResponseReceivedEvent(request, didAccept);
        RemoveRequest(requestType, signature);
    }

    public void RemoveRequest(VLRequestType requestType, string signature) => Bucket(requestType).Remove(signature);

    void OnPlayerChanged(VLPlayerProfile player)
    {
        _requestDictionary.Clear();
        SendRequest().Forget();
    }

    /// <summary>Nobody needs to come to this room any more.</summary>
    public void CancelSentRequests(string room)
    {
        foreach (var request in MatchRequests.Values.Where(request => request.IsSentByMe
            && request.data.signature.StartsWith(room + "_", StringComparison.Ordinal)).ToList())
            VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.data.signature,
                request.Type, request.ReceiverId, _ => OnRequestCancel?.Invoke(request));
    }

    /// <summary>Friend and match requests are announced once their senders are known.</summary>
    public void TriggerNewRequestEvent(VLRequest request)
    {
        if (request.Type is not (VLRequestType.FRIEND or VLRequestType.MATCH))
        {
            OnNewRequestReceived?.Invoke(request);
            return;
        }
        FetchPendingRequestDetails(request.Type, (_, _) =>
        {
            if (request.Type == VLRequestType.FRIEND
                && GetSenderDetailsFor(request.data.senderId, request.Type).PlayerId is { Length: > 0 } sender && sender != VLSDKManager.PlayerId)
                VLSDKManager.Instance.RemoveSuggestions(VLConstants.ClientGameId, VLSDKManager.PlayerId, [sender], null);
            OnNewRequestReceived?.Invoke(request);
        });
    }

    public void TriggerRequestsFetchedEvent(VLRequestType requestType, Dictionary<string, VLRequest> requests) =>
        OnRequestsFetched?.Invoke(requestType, requests);

    public void TriggerRequestResponseReceivedEvent(VLRequest request, bool didAccept) => OnRequestResponseReceived?.Invoke(request, didAccept);
    public void RaiseRequestSendStatusUpdateEvent(VLRequest request, VLRequestSendStatus status) => OnRequestSendStatusUpdate?.Invoke(request, status);
    public void RaiseNewRequestSentEvent(VLRequest request) => OnNewRequestSent?.Invoke(request);
    public void RaiseRequestResponseSentEvent(VLRequest request, bool didAccept) => OnRequestResponseSent?.Invoke(request, didAccept);

    // Who the others are.

    /// <summary>All senders, or those of the newest requests.</summary>
    public void FetchPendingRequestDetails(VLRequestType requestType,
        Action<bool, Dictionary<string, VLPlayerDescriptions>>? didFetchDetails, int reqCount = -1)
    {
        List<VLRequest> requests = requestType switch
        {
            VLRequestType.FRIEND => ReceivedFriendRequests,
            VLRequestType.MATCH => ReceivedMatchRequests,
            _ => [],
        };
        if (requests.Count == 0)
        {
            didFetchDetails?.Invoke(true, []);
            return;
        }
        var senders = requests.Take(reqCount < 0 ? requests.Count : reqCount).Select(request => request.data.senderId).Distinct();
        if (requestType == VLRequestType.FRIEND)
            senders = senders.Where(sender => !IsFriend(sender));
        Describe(senders.ToList(), response =>
        {
            if (response is { IsSuccess: true, Response: { } players })
            {
                if (requestType == VLRequestType.FRIEND)
                    mPendingRequestDescription = [.. players.Values];
                else
                    mPendingMatchRequestDescription = [.. players.Values];
            }
            didFetchDetails?.Invoke(response.IsSuccess, response.IsSuccess ? response.Response ?? [] : []);
        });
    }

    /// <summary>Empty if nobody knows the sender yet.</summary>
    public VLPlayerReference GetSenderDetailsFor(string senderId, VLRequestType requestType)
    {
        var known = requestType == VLRequestType.FRIEND ? mPendingRequestDescription : mPendingMatchRequestDescription;
        return known.Select(description => description.Player).FirstOrDefault(player => player.PlayerId == senderId, new VLPlayerReference(null));
    }

    public List<VLPlayerDescription>? GetRequestDescriptionFor(string senderId) =>
        mPendingRequestDescription.Where(description => description.Player.PlayerId == senderId)
            .Select(description => description.DescriptionList).FirstOrDefault();

    public void GetRequestAcceptedDetailsFor(string receiverId, Action<VLPlayerReference>? OnPlayerDetailFetched) => Describe([receiverId], response =>
    {
        if (response.IsSuccess)
            OnPlayerDetailFetched?.Invoke(response.Response?.TryGetValue(receiverId, out var player) == true ? player.Player : new VLPlayerReference(null));
    });

    public void GetPlayerContextDetail(string playerId, Action<List<VLPlayerDescription>?>? onDetailFetched) => Describe([playerId], response =>
        onDetailFetched?.Invoke(response is { IsSuccess: true, Response: { } players } && players.TryGetValue(playerId, out var player)
            ? player.DescriptionList
            : null));

    public void GetMutualFriendsAndGamesPlayedContext(string playerId, Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete) =>
        GetPlayerContextDetail(playerId, descriptions =>
        {
            if (descriptions is { Count: > 0 })
                GetMutualFriendsAndGamesPlayedContext(playerId, descriptions, onComplete);
            else
                onComplete?.Invoke(null, null);
        });

    public void GetMutualFriendsAndGamesPlayedContext(string playerId, List<VLPlayerDescription>? playerDescriptions,
        Action<List<VLMutualFriendContext>?, VLGamePlayedContext?>? onComplete)
    {
        if (playerDescriptions is { Count: > 0 })
            onComplete?.Invoke(playerDescriptions[0].MutualFriendList, playerDescriptions[0].MatchDetails);
    }

    // Links that travel with requests.

    public static VLDeeplinkData GetMatchRequestDeeplinkData(string roomCode, int region, IReadOnlyDictionary<string, object?>? additionalData)
    {
        var data = new Dictionary<string, object?> { ["region"] = region, [DeeplinkConstants.RoomKey] = roomCode };
        foreach (var (key, value) in additionalData ?? new Dictionary<string, object?>())
            data[key] = value;
        return new VLDeeplinkData { View = "join", Room = roomCode, AdditionalData = data, DeeplinkType = DeeplinkConstants.MatchRequestType };
    }

    public static VLDeeplinkData? GetMatchRequestDataForNotification(VLRequest? request, Dictionary<string, object?> additionalData) =>
        request is null || request.data.dataAsJson == "" ? null : new VLDeeplinkData
        {
            View = "join",
            Room = additionalData.TryGetValue(VLRequestData.RoomKey, out var room) ? room as string : "",
            AdditionalData = additionalData,
            RequestData = VLRequestData.ToDictionary(request.data, request.expireAt, false),
            SenderId = VLSDKManager.PlayerId,
            DeeplinkType = DeeplinkConstants.MatchRequestType,
        };

    public static VLDeeplinkData GetFriendRequestDeeplinkData(VLRequest request) => new()
    {
        View = "home",
        AdditionalData = VLRequestData.ToDictionary(request.data, request.expireAt, false),
        DeeplinkType = DeeplinkConstants.FriendRequestType,
    };

    Dictionary<string, VLRequest> Bucket(VLRequestType type) =>
        _requestDictionary.TryGetValue(type, out var bucket) ? bucket : _requestDictionary[type] = [];

    List<VLRequest> Newest(VLRequestType type, Func<VLRequest, bool> isMeant) =>
        [.. Bucket(type).Values.Where(isMeant).OrderByDescending(request => request.TimeStamp)];

    static bool IsFriend(string playerId) => playerId != "" && VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId);

    static void Describe(List<string> players, Action<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>> callback) =>
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, 0, players, callback);
}
