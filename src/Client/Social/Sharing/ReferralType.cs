namespace Client;

/// <summary>How somebody was invited.</summary>
public enum ReferralType { None, FriendInvite, Campaign, GameInvite, CreatorCode }
