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

    public event NewRequestReceivedDel? OnNewRequestReceived;
    public event RequestFetchedDel? OnRequestsFetched;

    /// <summary>Called when another player has answered or withdrawn a request, and when one that the local player has sent has expired.</summary>
    public event RequestResponseReceivedDel? OnRequestResponseReceived;
    public event RequestSendStatusUdateDel? OnRequestSendStatusUpdate;
    public event NewRequestReceivedDel? OnNewRequestSent;

    /// <summary>Called when the player repeats a request that is still open, perhaps for another match.</summary>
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

    public IReadOnlyDictionary<string, VLRequest> FriendRequests => Bucket(VLRequestType.FRIEND);
    public IReadOnlyDictionary<string, VLRequest> MatchRequests => Bucket(VLRequestType.MATCH);

    public VLRequest? GetRequest(VLRequestType requestType, string signature) => Bucket(requestType).GetValueOrDefault(signature);

    public override async Task<bool> SendRequest()
    {
        await Task.Yield();
        this.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
        this.GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
        return true;
    }

    public void AddRequest(VLRequest? request, bool didUserInitiate)
    {
        if (request is null || !request.IsSentByMe && VLSDKManager.Instance.IsUserBlocked(request.data.senderId))
            return;
        // If two players ask each other at the same time, they are friends before the second request arrives.
        if (request.Type == VLRequestType.FRIEND && !request.IsSentByMe && IsFriend(request.data.senderId))
            return;
        var bucket = Bucket(request.Type);
        var signature = request.data.signature;
        // An open request is only renewed. One that was answered or has expired counts as
        // new, and so does an invitation back to the player who invited.
        if (bucket.GetValueOrDefault(signature) is { HasRespondedViaNotifications: false, IsExpired: false } known
            && (request.Type == VLRequestType.FRIEND || request.IsSentByMe == known.IsSentByMe))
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
        foreach (var request in MatchRequests.Values.Where(request => request.IsSentByMe
            && request.data.signature.StartsWith(room + "_", StringComparison.Ordinal)).ToList())
            VLSDKManager.Instance.RejectRequest(VLConstants.ClientGameId, request.data.signature,
                request.Type, request.ReceiverId, _ => OnRequestCancel?.Invoke(request));
    }

    /// <summary>Announces a new request. For friend and match requests, the details of the senders are fetched first.</summary>
    public void TriggerNewRequestEvent(VLRequest request)
    {
        if (request.Type is not (VLRequestType.FRIEND or VLRequestType.MATCH))
        {
            AnnounceNew(request);
            return;
        }
        this.FetchPendingRequestDetails(request.Type, (_, _) =>
        {
            if (request.Type == VLRequestType.FRIEND
                && this.GetSenderDetailsFor(request.data.senderId, request.Type).PlayerId is { Length: > 0 } sender && sender != VLSDKManager.PlayerId)
                VLSDKManager.Instance.RemoveSuggestions(VLConstants.ClientGameId, VLSDKManager.PlayerId, [sender], null);
            AnnounceNew(request);
        });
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

    internal Dictionary<string, VLRequest> Bucket(VLRequestType type) =>
        _requestDictionary.TryGetValue(type, out var bucket) ? bucket : _requestDictionary[type] = [];

    internal static bool IsFriend(string playerId) => playerId != "" && VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, playerId);
}
