using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Calls the server's service for requests between players, to become friends or to join a match.</summary>
public sealed class VLRequestClient(ChannelBase clientChannel) : GRPCClientBase
{
    readonly Request.RequestClient _reqClient = new(clientChannel);

    /// <summary>Sends a request. The response contains it even if sending has failed.</summary>
    /// <param name="expiryTime">Time at which the request expires, in Unix seconds; 0 if it never does.</param>
    public Task<VLAPIResponse<VLRequest>> SendRequest(string playerId, string friendId, string gameId, VLRequestType requestType,
        string jsonData, string matchId, long expiryTime, bool sendPush, string pushMsg)
    {
        var message = new RequestData
        {
            Timestamp = VLSDKManager.ServerTimestamp,
            GameId = gameId,
            ReceiverId = friendId,
            SenderId = playerId,
            Type = (RequestType)requestType,
            Signature = VLRequest.GetSignature(playerId, friendId, requestType, matchId),
            DataAsJson = jsonData,
        };
        var hasPushText = sendPush && pushMsg != "";
        var request = new VLProtoRequest(message)
        {
            playerId = playerId,
            gameId = gameId,
            expireAt = Math.Max(0, expiryTime),
            sendPush = hasPushText,
            pushMessage = hasPushText ? pushMsg : "",
        };
        // If the caller has no data to send, ToString gives the request's sender and type as JSON.
        if (message.DataAsJson == "")
            message.DataAsJson = request.ToString();
        return Send<SendRequest, SendReply, VLRequest>(_reqClient.SendAsync,
            new SendRequest
            {
                Data = message,
                PlayerId = playerId,
                GameId = gameId,
                ExpireAt = request.expireAt,
                // A friend request asks for a push even without a text.
                SendPush = hasPushText || requestType == VLRequestType.FRIEND,
                PushMessage = request.pushMessage,
            }, reply =>
            {
                DebugLogger.Log($"[SendRequest] response  {reply}");
                return request;
            }, ifFailed: request);
    }

    public Task<VLAPIResponse<bool>> RespondRequest(string gameId, string signature, VLRequestType requestType, string actorId, string action) =>
        Send(_reqClient.RespondAsync,
            new RespondRequest
            {
                Signature = signature,
                ActorId = actorId,
                GameId = gameId,
                Action = action,
                Type = (RequestType)requestType,
            }, reply => IsDone(reply.Status));

    /// <summary>Fetches the open requests that the player has received or sent, by signature.</summary>
    public Task<VLAPIResponse<Dictionary<string, VLRequest>>> GetPendingRequests(string receiverId, string gameId, VLRequestType type) =>
        Send(_reqClient.PendingRequestsAsync, new PendingRequestsRequest { RequestingId = receiverId, GameId = gameId, Type = (RequestType)type }, Read);

    static Dictionary<string, VLRequest>? Read(PendingRequestsReply reply)
    {
        if (!IsDone(reply.Status))
            return null;
        var requests = new Dictionary<string, VLRequest>();
        foreach (var message in reply.Requests)
        {
            var request = new VLProtoRequest(message) { sendStatus = VLRequestSendStatus.Sent };
            if (request.Type == VLRequestType.MATCH)
                request.expireAt = request.TimeStamp + VLSDKManager.REQUEST_EXPIRY_DUR;
            requests[message.Signature] = request;
        }
        return requests;
    }
}
