namespace Client;

/// <summary>What a banner at the top of the screen tells of.</summary>
public enum InAppNotificationType { eChat, eFriendRequestRecived, eFriendRequestResponse, eInvite, eMatchRequest, eGeneral, eReferralInviteAccepted, eNone }
