namespace VelMora.Core;

/// <summary>A page of the friend list, and the number of friends on the whole list.</summary>
public readonly record struct GetFriendResponse(Dictionary<string, VLFriend>? friends, long TotalFriendCount);
