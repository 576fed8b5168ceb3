namespace Client;

/// <summary>Kinds of invitations.</summary>
public enum ReferralType { None, FriendInvite, Campaign, GameInvite, CreatorCode }
