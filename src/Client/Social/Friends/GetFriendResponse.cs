namespace VelMora.Core;

/// <summary>A page of friends, and how many there are in all.</summary>
public readonly record struct GetFriendResponse(Dictionary<string, VLFriend>? friends, long TotalFriendCount);
