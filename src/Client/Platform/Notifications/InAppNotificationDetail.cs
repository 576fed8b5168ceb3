using Protocol.Rooms.Classic;

namespace Client;

/// <summary>The content of a notification, and who sent it.</summary>
public readonly record struct InAppNotificationDetail(
    InAppNotificationType NotificationType, string Message, Avatar? Avatar = null, string SenderId = "", string Signature = "")
{
    public InAppNotificationUIType NotificationUIType => NotificationType switch
    {
        InAppNotificationType.eChat or InAppNotificationType.eInvite
            or InAppNotificationType.eMatchRequest or InAppNotificationType.eReferralInviteAccepted => InAppNotificationUIType.eChat,
        _ => InAppNotificationUIType.eFriend,
    };

    /// <summary>True if the notification is a request that the player can accept on the banner.</summary>
    public bool IsRequest => NotificationType is InAppNotificationType.eFriendRequestRecived or InAppNotificationType.eMatchRequest;
    public VLRequestType RequestType => NotificationType == InAppNotificationType.eMatchRequest ? VLRequestType.MATCH : VLRequestType.FRIEND;
}
