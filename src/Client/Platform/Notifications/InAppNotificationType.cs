namespace Client;

/// <summary>What a notification is about.</summary>
public enum InAppNotificationType
{
    eChat, eFriendRequestRecived, eFriendRequestResponse, eInvite, eMatchRequest, eGeneral, eReferralInviteAccepted, eNone,
}
