using Client;
using Tarsel.Core;

namespace VelMora.Core;

/// <summary>Stores the signed-in player's friend and match requests, sent and received.</summary>
public sealed class VLRequestManager : PollRequestSubscriber
{
    public delegate void NewRequestReceivedDel(VLRequest request);
    public delegate void RequestFetchedDel(VLRequestType requestType, Dictionary<string, VLRequest> requests);
    public delegate void RequestResponseReceivedDel(VLRequest request, bool didAccept);
    public delegate void RequestSendStatusUdateDel(VLRequest request, VLRequestSendStatus sendStatus);

    const string kFriendRequestsSent = "req_sent";
    const string kFriendRequestsSentReceived = "req_sent_recvd";

    static readonly PlayerOwned<VLRequestManager> _instance = new(() => new VLRequestManager());

    readonly Dictionary<VLRequestType, Dictionary<string, VLRequest>> _requestDictionary = [];

    /// <summary>Senders of the friend requests, as fetched by <see cref="RequestSenders"/>.</summary>
    internal List<VLPlayerDescriptions> mPendingRequestDescription = [];
    internal List<VLPlayerDescriptions> mPendingMatchRequestDescription = [];

    /// <summary>Called for each new request, also for those that the player has sent.</summary>
    public event NewRequestReceivedDel? OnNewRequestReceived;
    public event RequestFetchedDel? OnRequestsFetched;

    /// <summary>Called when another player has answered or withdrawn a request, and when a request of the local player has expired.</summary>
    public event RequestResponseReceivedDel? OnRequestResponseReceived;
    public event RequestSendStatusUdateDel? OnRequestSendStatusUpdate;
    public event NewRequestReceivedDel? OnNewRequestSent;

    /// <summary>Called when an open request of the player is sent again, for example after the room has changed to another mode.</summary>
    public event NewRequestReceivedDel? OnRequestRenewed;

    /// <summary>Called when the player has answered a request.</summary>
    public event RequestResponseReceivedDel? OnRequestResponseSent;
    public event NewRequestReceivedDel? OnRequestCancel;
    public event Action? OnMatchRequestsExpired;

    VLRequestManager() => PollRequestManager.GetInstance().Register(this);

    public static VLRequestManager Instance => _instance.Value;

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => false;
    public override float PollRateInSeconds => 60;

    /// <summary>Number of requests that the player has sent, invitations to matches included.</summary>
    public static int FriendRequestsSent
    {
        get => LocalStorage.Instance.GetIntOrDefault(kFriendRequestsSent);
        set => LocalStorage.Instance.SetInt(kFriendRequestsSent, value);
    }

    /// <summary>Number of the player's friend requests that were accepted. Far too low, since most of them are removed without being counted.</summary>
    public static int FriendRequestsSentReceived
    {
        get => LocalStorage.Instance.GetIntOrDefault(kFriendRequestsSentReceived);
        set => LocalStorage.Instance.SetInt(kFriendRequestsSentReceived, value);
    }

    public IReadOnlyDictionary<string, VLRequest> FriendRequests => Bucket(VLRequestType.FRIEND);
    public IReadOnlyDictionary<string, VLRequest> MatchRequests => Bucket(VLRequestType.MATCH);

    public VLRequest? GetRequest(VLRequestType requestType, string signature) => Bucket(requestType).GetValueOrDefault(signature);

    public override async Task<bool> SendRequest()
    {
        // Lets the other subscribers have their turn first.
        await Task.Yield();
        this.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
        this.GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
        return true;
    }

    public void AddRequest(VLRequest? request, bool didUserInitiate)
    {
        if (request is null)
            return;
        var isReceived = !request.IsSentByMe;
        if (isReceived && VLSDKManager.Instance.IsUserBlocked(request.data.senderId))
            return;
        // If two players ask each other at the same time, they are friends before the second request arrives.
        if (isReceived && request.Type == VLRequestType.FRIEND && IsFriend(request.data.senderId))
            return;
        var bucket = Bucket(request.Type);
        var signature = request.data.signature;
        if (bucket.GetValueOrDefault(signature) is { } known && IsRenewal(request, known))
        {
            request.sendStatus = known.sendStatus;
            bucket[signature] = request;
            if (didUserInitiate && request.IsSentByMe)
                OnRequestRenewed?.Invoke(request);
            return;
        }
        bucket[signature] = request;
        TriggerNewRequestEvent(request);
        if (!didUserInitiate || !request.IsSentByMe)
            return;
        FriendRequestsSent++;
        RaiseNewRequestSentEvent(request);
    }

    /// <summary>
    /// Whether a request only renews a known one that is still open. If a player answers an invitation with one of their own, that is a new request.
    /// </summary>
    static bool IsRenewal(VLRequest request, VLRequest known)
    {
        if (known.HasRespondedViaNotifications || known.IsExpired)
            return false;
        return request.Type == VLRequestType.FRIEND || request.IsSentByMe == known.IsSentByMe;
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

    /// <summary>Withdraws the player's invitations to a room.</summary>
    public void CancelSentRequests(string room)
    {
        // The signature of an invitation begins with the room's code.
        var invitations = MatchRequests.Values.Where(
            request => request.IsSentByMe && request.data.signature.StartsWith(room + "_", StringComparison.Ordinal));
        // A sender withdraws an invitation by rejecting it.
        foreach (var request in invitations.ToList())
            VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.data.signature,
                request.Type, request.ReceiverId, _ => OnRequestCancel?.Invoke(request));
    }

    /// <summary>
    /// Announces a new request. For friend and match requests, the details of the senders are fetched first. The sender of a friend request is removed from the
    /// suggested friends.
    /// </summary>
    public void TriggerNewRequestEvent(VLRequest request)
    {
        if (request.Type is not (VLRequestType.FRIEND or VLRequestType.MATCH))
        {
            AnnounceNew(request);
            return;
        }
        this.FetchPendingRequestDetails(request.Type, (_, _) =>
        {
            if (request.Type == VLRequestType.FRIEND)
                RemoveFromSuggestions(request.data.senderId);
            AnnounceNew(request);
        });
    }

    /// <summary>Removes the sender of a friend request from the suggested friends, unless fetching the sender's details has failed.</summary>
    void RemoveFromSuggestions(string senderId)
    {
        var hasDetails = !string.IsNullOrEmpty(this.GetSenderDetailsFor(senderId, VLRequestType.FRIEND).PlayerId);
        if (hasDetails && senderId != VLSDKManager.PlayerId)
            VLSDKManager.Instance.RemoveSuggestions(VLConstants.ClientGameId, VLSDKManager.PlayerId, [senderId], callback: null);
    }

    void AnnounceNew(VLRequest request)
    {
        OnNewRequestReceived?.Invoke(request);
        GameActionManager.SDKActions.OnRequestUpdated?.Invoke();
    }

    public void TriggerRequestsFetchedEvent(VLRequestType requestType, Dictionary<string, VLRequest> requests) =>
        OnRequestsFetched?.Invoke(requestType, requests);

    public void TriggerRequestResponseReceivedEvent(VLRequest request, bool didAccept) => OnRequestResponseReceived?.Invoke(request, didAccept);
    public void RaiseRequestSendStatusUpdateEvent(VLRequest request, VLRequestSendStatus status) => OnRequestSendStatusUpdate?.Invoke(request, status);
    public void RaiseNewRequestSentEvent(VLRequest request) => OnNewRequestSent?.Invoke(request);
    public void RaiseRequestResponseSentEvent(VLRequest request, bool didAccept) => OnRequestResponseSent?.Invoke(request, didAccept);
    internal void RaiseMatchRequestsExpiredEvent() => OnMatchRequestsExpired?.Invoke();

    internal Dictionary<string, VLRequest> Bucket(VLRequestType type)
    {
        if (_requestDictionary.TryGetValue(type, out var known))
            return known;
        var bucket = new Dictionary<string, VLRequest>();
        _requestDictionary[type] = bucket;
        return bucket;
    }

    internal static bool IsFriend(string playerId) => playerId != "" && VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId);
}
