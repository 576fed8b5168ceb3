using Protocol.Rooms.Classic;

namespace Client;

/// <summary>The player shown by a <see cref="PlayerInfoPopUp"/>.</summary>
public sealed record FriendInfo(string PlayerId, string DisplayName, Avatar? Avatar);
