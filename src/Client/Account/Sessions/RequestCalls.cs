using Api;

namespace Client;

/// <summary>Sends requests and push notifications to other players, and answers requests.</summary>
public sealed class RequestCalls(VLSDK sdk, VLRequestClient requestClient, VLMessageClient messageClient)
{
    /// <summary>Sends a request to another player. If that succeeds, also adds it to the <see cref="VLRequestManager"/>.</summary>
    public async Task<VLAPIResponse<VLRequest>> SendRequest(string playerId, string friendId, string gameId, VLRequestType requestType,
        string jsonData = "", string matchId = "", long expiryTime = 0, bool sendPush = false, string pushMsg = "")
    {
        if (await sdk.GetRefusal<VLRequest>(message: ErrorMessages.TOKEN_INVALID) is { } refusal)
            return refusal;
        var response = await requestClient.SendRequest(playerId, friendId, gameId, requestType, jsonData, matchId, expiryTime, sendPush, pushMsg);
        if (response is not { IsSuccess: true, Response: { } request })
            return response;
        // Somebody who has got a friend request needn't be suggested as a friend any more.
        if (requestType is not (VLRequestType.CONTACT or VLRequestType.MATCH) && friendId != "")
            sdk.Social.RemoveSuggestions(VLConstants.ClientGameId, playerId, [friendId]).Forget();
        VLRequestManager.Instance.AddRequest(request, didUserInitiate: true);
        return response;
    }

    /// <summary>Sends a request to a player. If its type is CONNECTION or CONTACT, also accepts it at once. Our server refuses both types.</summary>
    public async Task<VLAPIResponse<VLRequest>> SendRequest(VLUser user, string jsonData = "", string matchId = "", long expiryTime = 0,
        VLRequestType requestType = VLRequestType.FRIEND, bool sendPush = false, string pushMsg = "")
    {
        var isContact = requestType == VLRequestType.CONTACT;
        var sender = isContact ? "" : sdk.PlayerId;
        var receiver = isContact ? user.phoneNumber : user.playerId;
        var response = await SendRequest(
            sender, receiver, VLConstants.ClientGameId, requestType, jsonData, matchId, expiryTime, sendPush, pushMsg);
        var isAcceptedAtOnce = requestType is VLRequestType.CONNECTION or VLRequestType.CONTACT;
        if (isAcceptedAtOnce && response is { IsSuccess: true, Response: { } sent })
        {
            var accepted = await AcceptRequest(VLConstants.ClientGameId, sent.data.signature, requestType, receiver);
            if (accepted.IsSuccess)
                AddAsFriend(user);
            response = new VLAPIResponse<VLRequest>(accepted.Status, message: "", sent);
        }
        if (response.Response is { } request)
        {
            // "Send" stands for a request that hasn't been sent yet.
            var status = response.IsSuccess ? VLRequestSendStatus.Sent : VLRequestSendStatus.Send;
            VLRequestManager.Instance.SetRequestSendStatus(request.Type, request.data.signature, status);
        }
        return response;
    }

    /// <summary>Sends a friend request, or a contact request if only the phone number is known.</summary>
    public Task<VLAPIResponse<VLRequest>> AddFriend(VLUser friend) =>
        friend.playerId == "" && friend.phoneNumber != "" ? SendContactRequest(friend) : SendRequest(friend);

    public Task<VLAPIResponse<VLRequest>> SendContactRequest(VLUser friend, string jsonData = "", long expiryTime = 0) =>
        SendRequest(friend, jsonData, matchId: "", expiryTime, VLRequestType.CONTACT);

    public Task<VLAPIResponse<bool>> AcceptRequest(string gameId, string signature, VLRequestType requestType, string actorId) =>
        RespondRequest(gameId, signature, requestType, actorId, VLRequestData.AcceptResponse);

    public Task<VLAPIResponse<bool>> RejectRequest(string gameId, string signature, VLRequestType requestType, string actorId) =>
        RespondRequest(gameId, signature, requestType, actorId, VLRequestData.RejectResponse);

    public async Task<VLAPIResponse<Dictionary<string, VLRequest>>> GetPendingRequests(string receiverId, string gameId, VLRequestType type) =>
        await sdk.GetRefusal<Dictionary<string, VLRequest>>(message: ErrorMessages.TOKEN_INVALID)
        ?? await requestClient.GetPendingRequests(receiverId, gameId, type);

    public Task<VLAPIResponse<Dictionary<string, VLRequest>>> GetPendingFriendRequests(string receiverId, string gameId) =>
        GetPendingRequests(receiverId, gameId, VLRequestType.FRIEND);

    public Task<VLAPIResponse<Dictionary<string, VLRequest>>> GetPendingContactRequests(string receiverId, string gameId) =>
        GetPendingRequests(receiverId, gameId, VLRequestType.CONTACT);

    public Task<VLAPIResponse<Dictionary<string, VLRequest>>> GetPendingMatchRequests(string receiverId, string gameId) =>
        GetPendingRequests(receiverId, gameId, VLRequestType.MATCH);

    public Task<VLAPIResponse<bool>> SendPush(string gameId, string playerId, IEnumerable<string> receiverIds, string templateId, string dataAsJson) =>
        messageClient.SendPush(gameId, playerId, receiverIds, templateId, dataAsJson);

    /// <param name="actorId">The player who responds. If a request is accepted at once, that is its receiver, and not the local player.</param>
    async Task<VLAPIResponse<bool>> RespondRequest(string gameId, string signature, VLRequestType requestType, string actorId, string action)
    {
        if (await sdk.GetRefusal<bool>(message: ErrorMessages.TOKEN_INVALID) is { } refusal)
            return refusal;
        var response = await requestClient.RespondRequest(gameId, signature, requestType, actorId, action);
        var isMyAnswer = actorId == sdk.PlayerId;
        // The server reports this error if it no longer knows the invitation, which then counts as rejected. A lost connection gives the same error.
        var isInvitationOver = requestType == VLRequestType.MATCH && response.Status == ErrorCode.UnknownError && ServerContact.IsThere;
        var isAccepted = response.IsSuccess && action == VLRequestData.AcceptResponse;
        if (isMyAnswer && (response.IsSuccess || isInvitationOver))
            VLRequestManager.Instance.ProcessRequestResponseSent(requestType, signature, didAccept: isAccepted);
        if (response.IsSuccess && requestType is VLRequestType.FRIEND or VLRequestType.CONTACT)
            VLFriendManager.Instance.Refresh(gameId);
        return response;
    }

    void AddAsFriend(VLUser user)
    {
        var friend = VLFriend.GetFriendFromUser(user);
        LoadProfile(friend).Forget();
        VLFriendManager.Instance.AddFriend(VLConstants.ClientGameId, friend);
    }

    async Task LoadProfile(VLFriend friend)
    {
        var player = await sdk.Records.GetPlayer(friend.playerId);
        if (player is { IsSuccess: true, Response: { } profile })
            friend.UpdateWithProfile(profile);
    }
}
