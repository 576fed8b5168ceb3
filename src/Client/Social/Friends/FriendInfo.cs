using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Whom a small popup about a player shows.</summary>
public sealed record FriendInfo(string PlayerId, string DisplayName, Avatar? Avatar);
