using Client;
using Protocol;

namespace VelMora.Core;

/// <summary>A request from one player to another.</summary>
public class VLRequest
{
    public virtual string playerId { get; set; } = "";
    public virtual string gameId { get; set; } = "";
    public virtual string pushMessage { get; set; } = "";
    public virtual bool sendPush { get; set; }

    /// <summary>Time at which the request expires, in Unix seconds; 0 if it never does.</summary>
    public virtual long expireAt { get; set; }

    public VLRequestData data { get; init; } = new();

    /// <summary>True once the player has answered the request, in a notification or elsewhere.</summary>
    public bool HasRespondedViaNotifications { get; set; }
    public VLRequestSendStatus sendStatus { get; set; }

    public virtual long TimeStamp => data.Timestamp;
    public virtual VLRequestType Type => data.type;
    public virtual string ReceiverId => data.receiverId;
    public bool IsSentByMe => VLSDKManager.IsMe(data.senderId);
    public bool IsExpired => expireAt != 0 && expireAt < VLSDKManager.ServerTimestamp;

    /// <summary>
    /// Key of a request. It is the same whichever of the two players is the sender. The key of an invitation to a match begins with the room's code.
    /// </summary>
    public static string GetSignature(string senderId, string receiverId, VLRequestType type, string matchId)
    {
        var subject = type.ToString();
        // An invitation without a room code gets a random key of its own.
        if (type == VLRequestType.MATCH)
            subject = matchId != "" ? matchId : Guid.NewGuid().ToString()[..6];
        var isSenderFirst = string.CompareOrdinal(senderId, receiverId) > 0;
        return isSenderFirst ? $"{subject}_{senderId}_{receiverId}" : $"{subject}_{receiverId}_{senderId}";
    }

    public static VLRequest FromRequestData(VLRequestData requestData, long expiry) =>
        new() { playerId = requestData.senderId, data = requestData, expireAt = expiry, gameId = VLConstants.ClientGameId };

    public static VLRequest FromNotificationData(IReadOnlyDictionary<string, object?> notificationData) =>
        FromRequestData(VLRequestData.FromDictionary(notificationData), VLRequestData.Number(VLRequestData.ExpiryKey, notificationData));

    /// <summary>JSON that is sent with the request if its sender adds no other data.</summary>
    public override string ToString()
    {
        var text = new Dictionary<string, object?>();
        if (playerId != "")
            text["playerId"] = playerId;
        text["type"] = Type.ToString().ToLowerInvariant();
        return Json.Write(text);
    }
}
