using Protocol.Rooms.Classic;

namespace Client;

/// <summary>One piece of news for a banner, and who sent it.</summary>
public readonly record struct InAppNotificationDetail(InAppNotificationType NotificationType, string Message, Avatar? Avatar = null);
