namespace VelMora.Core;

/// <summary>A page of friends and their total number.</summary>
public readonly record struct GetFriendResponse(Dictionary<string, VLFriend>? friends, long TotalFriendCount);
