namespace Client;

/// <summary>The two kinds of banners: one for games and chat, one for friends.</summary>
public enum InAppNotificationUIType { eNone, eChat, eFriend }
